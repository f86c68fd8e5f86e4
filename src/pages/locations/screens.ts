export const locationsScreens = {
  CheckinadminPage: () => import('./checkinadmin/checkinadmin').then((m) => m.CheckinadminPage),
  LocationlistPage: () => import('./locationlist/locationlist').then((m) => m.LocationlistPage),
  ShowmapLocationPage: () => import('./showmap-location/showmap-location').then((m) => m.ShowmapLocationPage),
  ShowmapPage: () => import('./showmap/showmap').then((m) => m.ShowmapPage),
  ShowmapRoutePage: () => import('./showmap-route/showmap-route').then((m) => m.ShowmapRoutePage),
  ShowmapdetailPage: () => import('./showmapdetail/showmapdetail').then((m) => m.ShowmapdetailPage),
  TrackingRootDetailPage: () =>
    import('./tracking-root-detail/tracking-root-detail').then((m) => m.TrackingRootDetailPage),
  TrackingRootPage: () => import('./tracking-root/tracking-root').then((m) => m.TrackingRootPage),
  WorkFromHomePage: () => import('./work-from-home/work-from-home').then((m) => m.WorkFromHomePage),
};
