export const leaveScreens = {
  HandoverPersonListPage: () =>
    import('./handover-person-list/handover-person-list').then((m) => m.HandoverPersonListPage),
  LeaveByStatusPage: () => import('./leave-detail1/leave-detail1').then((m) => m.LeaveByStatusPage),
  LeaveByTypePage: () => import('./leave-summary-detail/leave-summary-detail').then((m) => m.LeaveByTypePage),
  LeavelistPage: () => import('./leavelist/leavelist').then((m) => m.LeavelistPage),
  LeavesummaryPage: () => import('./leavesummary/leavesummary').then((m) => m.LeavesummaryPage),
  RequestleavePage: () => import('./requestleave/requestleave').then((m) => m.RequestleavePage),
  RequestleavenewPage: () => import('./requestleavenew/requestleavenew').then((m) => m.RequestleavenewPage),
  WithoutPayLeavePage: () => import('./leave-detail2/leave-detail2').then((m) => m.WithoutPayLeavePage),
};
