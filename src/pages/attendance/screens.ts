export const attendanceScreens = {
  AttendanceRootPage: () => import('./my-day/attendance-root/attendance-root').then((m) => m.AttendanceRootPage),
  AttendanceVoidUpdatePage: () =>
    import('./my-day/attendance-void-update/attendance-void-update').then((m) => m.AttendanceVoidUpdatePage),
  AttendTrackingTabPage: () =>
    import('./my-day/attend-tracking-tab/attend-tracking-tab').then((m) => m.AttendTrackingTabPage),
  IncomAndUnregTabPage: () =>
    import('./corrections/incom-and-unreg-tab/incom-and-unreg-tab').then((m) => m.IncomAndUnregTabPage),
  IncompletePage: () => import('./corrections/incomplete/incomplete').then((m) => m.IncompletePage),
  MyUnregisteredDetailPage: () =>
    import('./unregistered/my-unregistered-detail/my-unregistered-detail').then((m) => m.MyUnregisteredDetailPage),
  MyUnregisteredPage: () => import('./unregistered/my-unregistered/my-unregistered').then((m) => m.MyUnregisteredPage),
  RequestIncomAndUnregPage: () =>
    import('./corrections/request-incom-and-unreg/request-incom-and-unreg').then((m) => m.RequestIncomAndUnregPage),
  UnregAndIncompListPage: () =>
    import('./corrections/unreg-and-incomp-list/unreg-and-incomp-list').then((m) => m.UnregAndIncompListPage),
  UnregandincompdetailPage: () =>
    import('./corrections/unregandincompdetail/unregandincompdetail').then((m) => m.UnregandincompdetailPage),
  UnregisterPage: () => import('./corrections/unregister/unregister').then((m) => m.UnregisterPage),
};
