export const checkinScreens = {
  PopoverCheckinPage: () => import('./popover-checkin/popover-checkin').then((m) => m.PopoverCheckinPage),
  PopoverGroupCheckinPage: () =>
    import('./popover-group-checkin/popover-group-checkin').then((m) => m.PopoverGroupCheckinPage),
  QrDetailPage: () => import('./qr-detail/qr-detail').then((m) => m.QrDetailPage),
  ScanQrPage: () => import('./scan-qr/scan-qr').then((m) => m.ScanQrPage),
};
