export const teamScreens = {
  CoordinationMemnbersPage: () =>
    import('./coordination-memnbers/coordination-memnbers').then((m) => m.CoordinationMemnbersPage),
  DetailorgPage: () => import('./detailorg/detailorg').then((m) => m.DetailorgPage),
  MyteaminfoPage: () => import('./myteaminfo/myteaminfo').then((m) => m.MyteaminfoPage),
  MyteamorgPage: () => import('./myteamorg/myteamorg').then((m) => m.MyteamorgPage),
  TeamEmployeePage: () => import('./team-employee/team-employee').then((m) => m.TeamEmployeePage),
};
