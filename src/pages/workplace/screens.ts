export const workplaceScreens = {
  AssetAssignmentModifyPage: () =>
    import('./assets/asset-assignment-modify/asset-assignment-modify').then((m) => m.AssetAssignmentModifyPage),
  AssetAssignmentPage: () => import('./assets/asset-assignment/asset-assignment').then((m) => m.AssetAssignmentPage),
  DoorLockPage: () => import('./iot/iot').then((m) => m.DoorLockPage),
  ReservationListPage: () =>
    import('./reservations/reservation-list/reservation-list').then((m) => m.ReservationListPage),
  ReservationNewPage: () => import('./reservations/reservation-new/reservation-new').then((m) => m.ReservationNewPage),
};
