export const chatScreens = {
  ViewPhotoMessagePage: () => import('./view-photo-message/view-photo-message').then((m) => m.ViewPhotoMessagePage),
};
