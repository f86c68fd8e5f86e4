export const requestsScreens = {
  GeneralPage: () => import('./general/general').then((m) => m.GeneralPage),
  GenerallistPage: () => import('./generallist/generallist').then((m) => m.GenerallistPage),
  RequestmainPage: () => import('./requestmain/requestmain').then((m) => m.RequestmainPage),
  RequestTrainingNewPage: () =>
    import('./request-training-new/request-training-new').then((m) => m.RequestTrainingNewPage),
  RequestTrainingPage: () => import('./request-training/request-training').then((m) => m.RequestTrainingPage),
  RequestTravelNewPage: () => import('./request-travel-new/request-travel-new').then((m) => m.RequestTravelNewPage),
  RequestTravelPage: () => import('./request-travel/request-travel').then((m) => m.RequestTravelPage),
};
