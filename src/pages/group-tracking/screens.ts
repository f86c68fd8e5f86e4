export const groupTrackingScreens = {
  AddSchedulePage: () => import('./timetable/add-schedule/add-schedule').then((m) => m.AddSchedulePage),
  ChatGroupTrackingreportInvalidPage: () =>
    import('./reports/day-tabs/day-tabs').then((m) => m.ChatGroupTrackingreportInvalidPage),
  ChatGroupTrackingReportListPage: () =>
    import('./reports/chat-group-tracking-report-list/chat-group-tracking-report-list').then(
      (m) => m.ChatGroupTrackingReportListPage,
    ),
  ChatGroupTrackingreportOkPage: () =>
    import('./reports/day-tabs/day-tabs').then((m) => m.ChatGroupTrackingreportOkPage),
  ChatGroupTrackingreportPage: () => import('./reports/day-tabs/day-tabs').then((m) => m.ChatGroupTrackingreportPage),
  ChatGroupTrackingreportTabsPage: () =>
    import('./reports/chat-group-trackingreport-tabs/chat-group-trackingreport-tabs').then(
      (m) => m.ChatGroupTrackingreportTabsPage,
    ),
  ClassSchedulePage: () => import('./timetable/class-schedule/class-schedule').then((m) => m.ClassSchedulePage),
  ClassScheduleUpdatePage: () =>
    import('./timetable/class-schedule-update/class-schedule-update').then((m) => m.ClassScheduleUpdatePage),
  CreatejobListPage: () => import('./references/createjob-list/createjob-list').then((m) => m.CreatejobListPage),
  CreateJobPage: () => import('./references/create-job/create-job').then((m) => m.CreateJobPage),
  CreateSchedulePage: () => import('./timetable/create-schedule/create-schedule').then((m) => m.CreateSchedulePage),
  EmailSummaryPage: () => import('./reports/email-summary/email-summary').then((m) => m.EmailSummaryPage),
  PopoverForSchedulePage: () =>
    import('./timetable/popover-for-schedule/popover-for-schedule').then((m) => m.PopoverForSchedulePage),
  SchedulelistPage: () => import('./references/schedulelist/schedulelist').then((m) => m.SchedulelistPage),
  SchedulePage: () => import('./references/schedule/schedule').then((m) => m.SchedulePage),
  UserAttendancePage: () => import('./user-attendance/user-attendance').then((m) => m.UserAttendancePage),
};
