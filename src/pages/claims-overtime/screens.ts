export const claimsOvertimeScreens = {
  ClaimPolicyPage: () => import('./claim-policy/claim-policy').then((m) => m.ClaimPolicyPage),
  RequestclaimPage: () => import('./requestclaim/requestclaim').then((m) => m.RequestclaimPage),
  RequestclaimnewPage: () => import('./requestclaimnew/requestclaimnew').then((m) => m.RequestclaimnewPage),
  RequestovertimePage: () => import('./requestovertime/requestovertime').then((m) => m.RequestovertimePage),
  RequestovertimenewPage: () => import('./requestovertimenew/requestovertimenew').then((m) => m.RequestovertimenewPage),
};
