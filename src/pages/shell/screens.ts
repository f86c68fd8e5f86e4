export const shellScreens = {
  BackgroundLocationPage: () =>
    import('./background-location/background-location').then((m) => m.BackgroundLocationPage),
  FontPopOver: () => import('./popover-language/popover-language').then((m) => m.FontPopOver),
  HomeTabPage: () => import('./home-tab/home-tab').then((m) => m.HomeTabPage),
  HomepopoverPage: () => import('./homepopover/homepopover').then((m) => m.HomepopoverPage),
  ImageViewmorePage: () => import('./image-viewmore/image-viewmore').then((m) => m.ImageViewmorePage),
  LanguagePage: () => import('./input-font/input-font').then((m) => m.LanguagePage),
  LanguagePopOver: () => import('./popover-language/popover-language').then((m) => m.LanguagePopOver),
  NotiListPage: () => import('./noti-list/noti-list').then((m) => m.NotiListPage),
  ThemePage: () => import('./theme/theme').then((m) => m.ThemePage),
};
