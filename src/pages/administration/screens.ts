export const administrationScreens = {
  AddNewRoPage: () => import('./add-new-ro/add-new-ro').then((m) => m.AddNewRoPage),
  AdminPage: () => import('./admin/admin').then((m) => m.AdminPage),
  ConfigurationsetupPage: () => import('./configurationsetup/configurationsetup').then((m) => m.ConfigurationsetupPage),
  GlobalPolicyNewPage: () => import('./global-policy-new/global-policy-new').then((m) => m.GlobalPolicyNewPage),
  GlobalPolicyPage: () => import('./global-policy/global-policy').then((m) => m.GlobalPolicyPage),
  HolidaysetuplistPage: () => import('./holidaysetuplist/holidaysetuplist').then((m) => m.HolidaysetuplistPage),
  InfoConfigPage: () => import('./info-config/info-config').then((m) => m.InfoConfigPage),
  InfographicPage: () => import('./infographic/infographic').then((m) => m.InfographicPage),
  RosetuplistPage: () => import('./rosetuplist/rosetuplist').then((m) => m.RosetuplistPage),
  WorkingHoursPage: () => import('./working-hours/working-hours').then((m) => m.WorkingHoursPage),
};
