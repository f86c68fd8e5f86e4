export const payslipScreens = {
  PayslipdetailPage: () => import('./payslipdetail/payslipdetail').then((m) => m.PayslipdetailPage),
  PayslipotpMailPhonePage: () =>
    import('./payslipotp-mail-phone/payslipotp-mail-phone').then((m) => m.PayslipotpMailPhonePage),
  PayslipotpPage: () => import('./payslipotp/payslipotp').then((m) => m.PayslipotpPage),
  RequestpayslipPage: () => import('./requestpayslip/requestpayslip').then((m) => m.RequestpayslipPage),
};
