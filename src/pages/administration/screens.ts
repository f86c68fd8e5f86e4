export const administrationScreens = {
  AdminPage: () => import('./admin/admin').then((m) => m.AdminPage),
};
