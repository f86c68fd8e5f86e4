export const approvalsScreens = {
  PendingDetailDailylogPage: () =>
    import('./pending-detail-dailylog/pending-detail-dailylog').then((m) => m.PendingDetailDailylogPage),
  PendingdetailPage: () => import('./pendingdetail/pendingdetail').then((m) => m.PendingdetailPage),
  PendingdetailTrainingPage: () =>
    import('./pendingdetail-training/pendingdetail-training').then((m) => m.PendingdetailTrainingPage),
  PendingleavePage: () => import('./pendingleave/pendingleave').then((m) => m.PendingleavePage),
  PendingmainPage: () => import('./pendingmain/pendingmain').then((m) => m.PendingmainPage),
  PopoverApproveConfirmPage: () =>
    import('./popover-approve-confirm/popover-approve-confirm').then((m) => m.PopoverApproveConfirmPage),
  TaskprofilePage: () => import('./taskprofile/taskprofile').then((m) => m.TaskprofilePage),
};
