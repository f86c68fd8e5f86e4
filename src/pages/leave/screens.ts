export const leaveScreens = {
  HandoverPersonListPage: () =>
    import('./handover-person-list/handover-person-list').then((m) => m.HandoverPersonListPage),
  LeaveByStatusPage: () => import('./leave-by-status/leave-by-status').then((m) => m.LeaveByStatusPage),
  LeaveByTypePage: () => import('./leave-by-type/leave-by-type').then((m) => m.LeaveByTypePage),
  LeavelistPage: () => import('./leavelist/leavelist').then((m) => m.LeavelistPage),
  LeavesummaryPage: () => import('./leavesummary/leavesummary').then((m) => m.LeavesummaryPage),
  RequestleavePage: () => import('./requestleave/requestleave').then((m) => m.RequestleavePage),
  RequestleavenewPage: () => import('./requestleavenew/requestleavenew').then((m) => m.RequestleavenewPage),
  WithoutPayLeavePage: () => import('./without-pay-leave/without-pay-leave').then((m) => m.WithoutPayLeavePage),
};
