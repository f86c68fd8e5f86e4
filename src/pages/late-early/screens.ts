export const lateEarlyScreens = {
  RequestearlyoutPage: () => import('./requestearlyout/requestearlyout').then((m) => m.RequestearlyoutPage),
  RequestearlyoutnewPage: () => import('./requestearlyoutnew/requestearlyoutnew').then((m) => m.RequestearlyoutnewPage),
  RequestlatearrivalPage: () => import('./requestlatearrival/requestlatearrival').then((m) => m.RequestlatearrivalPage),
  RequestlatearrivalnewPage: () =>
    import('./requestlatearrivalnew/requestlatearrivalnew').then((m) => m.RequestlatearrivalnewPage),
};
