import type { InputSignalWithTransform } from '@angular/core';
import type { Close } from '@/providers/navigation';

/** Every screen by the name others open it by; its code is fetched when it first opens. */
export const screens = {
  AdminPage: () => import('@/pages/administration/admin/admin').then((m) => m.AdminPage),
  BackgroundLocationPage: () =>
    import('@/pages/shell/background-location/background-location').then((m) => m.BackgroundLocationPage),
  ChangeDeviceidPage: () => import('@/pages/account/change-deviceid/change-deviceid').then((m) => m.ChangeDeviceidPage),
  ChangePasswordPage: () => import('@/pages/account/change-password/change-password').then((m) => m.ChangePasswordPage),
  CheckinQrPage: () => import('@/pages/account/employeeqrdisplay/employeeqrdisplay').then((m) => m.CheckinQrPage),
  CheckinadminPage: () => import('@/pages/locations/checkinadmin/checkinadmin').then((m) => m.CheckinadminPage),
  DomainpopoverPage: () => import('@/pages/account/domainpopover/domainpopover').then((m) => m.DomainpopoverPage),
  EmployeeCardPage: () => import('@/pages/account/employee-card/employee-card').then((m) => m.EmployeeCardPage),
  FontPopOver: () => import('@/pages/shell/popover-language/popover-language').then((m) => m.FontPopOver),
  HandoverPersonListPage: () =>
    import('@/pages/leave/handover-person-list/handover-person-list').then((m) => m.HandoverPersonListPage),
  HomePage: () => import('@/pages/home/home/home').then((m) => m.HomePage),
  HomePaperlessPage: () => import('@/pages/home/home-paperless/home-paperless').then((m) => m.HomePaperlessPage),
  HomeTabPage: () => import('@/pages/shell/home-tab/home-tab').then((m) => m.HomeTabPage),
  HomepopoverPage: () => import('@/pages/shell/homepopover/homepopover').then((m) => m.HomepopoverPage),
  ImageViewmorePage: () => import('@/pages/shell/image-viewmore/image-viewmore').then((m) => m.ImageViewmorePage),
  LanguagePage: () => import('@/pages/shell/changelanguage/changelanguage').then((m) => m.LanguagePage),
  LanguagePopOver: () => import('@/pages/shell/popover-language/popover-language').then((m) => m.LanguagePopOver),
  LeaveByStatusPage: () => import('@/pages/leave/leave-detail1/leave-detail1').then((m) => m.LeaveByStatusPage),
  LeaveByTypePage: () =>
    import('@/pages/leave/leave-summary-detail/leave-summary-detail').then((m) => m.LeaveByTypePage),
  LeavelistPage: () => import('@/pages/leave/leavelist/leavelist').then((m) => m.LeavelistPage),
  LeavesummaryPage: () => import('@/pages/leave/leavesummary/leavesummary').then((m) => m.LeavesummaryPage),
  LocationlistPage: () => import('@/pages/locations/locationlist/locationlist').then((m) => m.LocationlistPage),
  LoginUserPage: () => import('@/pages/account/login-user/login-user').then((m) => m.LoginUserPage),
  NotiListPage: () => import('@/pages/shell/noti-list/noti-list').then((m) => m.NotiListPage),
  PopoverCheckinPage: () => import('@/pages/checkin/popover-checkin/popover-checkin').then((m) => m.PopoverCheckinPage),
  PopoverConfirmLocationPage: () =>
    import('@/pages/home/popover-confirm-location/popover-confirm-location').then((m) => m.PopoverConfirmLocationPage),
  PopoverGroupCheckinPage: () =>
    import('@/pages/checkin/popover-group-checkin/popover-group-checkin').then((m) => m.PopoverGroupCheckinPage),
  PopoverPage: () => import('@/pages/account/popover/popover').then((m) => m.PopoverPage),
  PopoverTimeinout2Page: () =>
    import('@/pages/home/popover-timeinout2/popover-timeinout2').then((m) => m.PopoverTimeinout2Page),
  PopoverTimeinoutPage: () =>
    import('@/pages/home/popover-timeinout/popover-timeinout').then((m) => m.PopoverTimeinoutPage),
  Profile1Page: () => import('@/pages/account/profile1/profile1').then((m) => m.Profile1Page),
  ProfilePage: () => import('@/pages/account/profile/profile').then((m) => m.ProfilePage),
  QrDetailPage: () => import('@/pages/checkin/qr-detail/qr-detail').then((m) => m.QrDetailPage),
  QrblankpagePage: () => import('@/pages/account/qrblankpage/qrblankpage').then((m) => m.QrblankpagePage),
  RegisterOtpPage: () => import('@/pages/account/register-otp/register-otp').then((m) => m.RegisterOtpPage),
  RegisterPage: () => import('@/pages/account/register/register').then((m) => m.RegisterPage),
  RequestleavePage: () => import('@/pages/leave/requestleave/requestleave').then((m) => m.RequestleavePage),
  RequestleavenewPage: () => import('@/pages/leave/requestleavenew/requestleavenew').then((m) => m.RequestleavenewPage),
  RequestmainPage: () => import('@/pages/leave/requestmain/requestmain').then((m) => m.RequestmainPage),
  ScanQrPage: () => import('@/pages/checkin/scan-qr/scan-qr').then((m) => m.ScanQrPage),
  SettingpopoverPage: () => import('@/pages/account/settingpopover/settingpopover').then((m) => m.SettingpopoverPage),
  ShowmapLocationPage: () =>
    import('@/pages/locations/showmap-location/showmap-location').then((m) => m.ShowmapLocationPage),
  ShowmapPage: () => import('@/pages/locations/showmap/showmap').then((m) => m.ShowmapPage),
  ShowmapRoutePage: () => import('@/pages/locations/showmap-route/showmap-route').then((m) => m.ShowmapRoutePage),
  ShowmapdetailPage: () => import('@/pages/locations/showmapdetail/showmapdetail').then((m) => m.ShowmapdetailPage),
  ThemePage: () => import('@/pages/shell/theme/theme').then((m) => m.ThemePage),
  TimeinoutDetailPage: () =>
    import('@/pages/home/timeinout-detail/timeinout-detail').then((m) => m.TimeinoutDetailPage),
  TrackingRootDetailPage: () =>
    import('@/pages/locations/tracking-root-detail/tracking-root-detail').then((m) => m.TrackingRootDetailPage),
  TrackingRootPage: () => import('@/pages/locations/tracking-root/tracking-root').then((m) => m.TrackingRootPage),
  UrlformPage: () => import('@/pages/account/urlform/urlform').then((m) => m.UrlformPage),
  WithoutPayLeavePage: () => import('@/pages/leave/leave-detail2/leave-detail2').then((m) => m.WithoutPayLeavePage),
  WorkFromHomePage: () => import('@/pages/locations/work-from-home/work-from-home').then((m) => m.WorkFromHomePage),
};

export type ScreenName = keyof typeof screens;

type Screen<N extends ScreenName> = InstanceType<Awaited<ReturnType<(typeof screens)[N]>>>;
type InputNames<S> = { [K in keyof S]: S[K] extends InputSignalWithTransform<unknown, unknown> ? K : never }[keyof S];
type InputValue<I> = I extends InputSignalWithTransform<unknown, infer V> ? V : never;

/** The parameters a screen takes: its public inputs. */
export type ScreenParams<N extends ScreenName> = { [K in InputNames<Screen<N>>]?: InputValue<Screen<N>[K]> };

/** What a screen hands back to its opener when it closes itself. */
export type ScreenResult<N extends ScreenName> = Screen<N> extends { close: Close<infer R> } ? R : never;
