export const chatScreens = {
  AddGroupPage: () => import('./collaboration/add-group/add-group').then((m) => m.AddGroupPage),
  ChangeGroupNamePage: () => import('./groups/change-group-name/change-group-name').then((m) => m.ChangeGroupNamePage),
  ChatAddmemberQrPage: () => import('./groups/chat-addmember-qr/chat-addmember-qr').then((m) => m.ChatAddmemberQrPage),
  ChatPage: () => import('./conversation/chat/chat').then((m) => m.ChatPage),
  ChatProfilePopoverPage: () =>
    import('./groups/chat-profile-popover/chat-profile-popover').then((m) => m.ChatProfilePopoverPage),
  ContactPage: () => import('./collaboration/contact/contact').then((m) => m.ContactPage),
  EditTextPage: () => import('./conversation/edit-text/edit-text').then((m) => m.EditTextPage),
  EmoBtnPage: () => import('./conversation/emo-btn/emo-btn').then((m) => m.EmoBtnPage),
  GroupInstructorPage: () => import('./groups/group-instructor/group-instructor').then((m) => m.GroupInstructorPage),
  GroupProfilePopoverPage: () =>
    import('./groups/group-profile-popover/group-profile-popover').then((m) => m.GroupProfilePopoverPage),
  MessageLikePersonPage: () =>
    import('./conversation/message-like-person/message-like-person').then((m) => m.MessageLikePersonPage),
  MessagePage: () => import('./collaboration/message/message').then((m) => m.MessagePage),
  MessagePopoverPage: () => import('./collaboration/message-popover/message-popover').then((m) => m.MessagePopoverPage),
  PopoverContactAddPage: () =>
    import('./collaboration/popover-contact-add/popover-contact-add').then((m) => m.PopoverContactAddPage),
  PopoverCreateGroupPage: () =>
    import('./groups/popover-create-group/popover-create-group').then((m) => m.PopoverCreateGroupPage),
  PopoverForGroupPage: () => import('./groups/popover-for-group/popover-for-group').then((m) => m.PopoverForGroupPage),
  PopoverForPhoneContactPage: () =>
    import('./collaboration/popover-for-phone-contact/popover-for-phone-contact').then(
      (m) => m.PopoverForPhoneContactPage,
    ),
  PopoverMsgPage: () => import('./conversation/popover-msg/popover-msg').then((m) => m.PopoverMsgPage),
  SeenByPage: () => import('./conversation/seen-by/seen-by').then((m) => m.SeenByPage),
  SelectParticipantPage: () =>
    import('./groups/select-participant/select-participant').then((m) => m.SelectParticipantPage),
  SupertabsPage: () => import('./collaboration/supertabs/supertabs').then((m) => m.SupertabsPage),
  TransferGroupAdminPage: () =>
    import('./groups/transfer-group-admin/transfer-group-admin').then((m) => m.TransferGroupAdminPage),
  ViewGroupPage: () => import('./groups/view-group/view-group').then((m) => m.ViewGroupPage),
  ViewPhotoMessagePage: () =>
    import('./conversation/view-photo-message/view-photo-message').then((m) => m.ViewPhotoMessagePage),
};
