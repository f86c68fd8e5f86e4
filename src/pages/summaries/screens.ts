export const summariesScreens = {
  AbsentListPage: () => import('./absent-list/absent-list').then((m) => m.AbsentListPage),
  CheckSummaryPage: () => import('./check-summary/check-summary').then((m) => m.CheckSummaryPage),
  CheckSummaryRoPage: () => import('./check-summary-ro/check-summary-ro').then((m) => m.CheckSummaryRoPage),
  SummaryDetailPage: () => import('./summary-detail/summary-detail').then((m) => m.SummaryDetailPage),
  SummaryDetailRoPage: () => import('./summary-detail-ro/summary-detail-ro').then((m) => m.SummaryDetailRoPage),
};
