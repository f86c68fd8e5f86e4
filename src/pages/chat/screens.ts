export const chatScreens = {
  ChatPage: () => import('./conversation/chat/chat').then((m) => m.ChatPage),
  EditTextPage: () => import('./conversation/edit-text/edit-text').then((m) => m.EditTextPage),
  EmoBtnPage: () => import('./conversation/emo-btn/emo-btn').then((m) => m.EmoBtnPage),
  MessageLikePersonPage: () =>
    import('./conversation/message-like-person/message-like-person').then((m) => m.MessageLikePersonPage),
  PopoverMsgPage: () => import('./conversation/popover-msg/popover-msg').then((m) => m.PopoverMsgPage),
  SeenByPage: () => import('./conversation/seen-by/seen-by').then((m) => m.SeenByPage),
  ViewPhotoMessagePage: () =>
    import('./conversation/view-photo-message/view-photo-message').then((m) => m.ViewPhotoMessagePage),
};
