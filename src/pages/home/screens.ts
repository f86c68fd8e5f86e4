import { HomePage } from './home/home';

export const homeScreens = {
  // Nearly every start leads here: its code comes with the app's own, in one file.
  HomePage: async () => HomePage,
  HomePaperlessPage: () => import('./home-paperless/home-paperless').then((m) => m.HomePaperlessPage),
  PopoverConfirmLocationPage: () =>
    import('./popover-confirm-location/popover-confirm-location').then((m) => m.PopoverConfirmLocationPage),
  PopoverTimeinout2Page: () => import('./popover-timeinout2/popover-timeinout2').then((m) => m.PopoverTimeinout2Page),
  PopoverTimeinoutPage: () => import('./popover-timeinout/popover-timeinout').then((m) => m.PopoverTimeinoutPage),
  TimeinoutDetailPage: () => import('./timeinout-detail/timeinout-detail').then((m) => m.TimeinoutDetailPage),
};
