export const dailyLogScreens = {
  CalendarEventPage: () => import('./calendar-event/calendar-event').then((m) => m.CalendarEventPage),
  DailylognewPage: () => import('./dailylognew/dailylognew').then((m) => m.DailylognewPage),
  RequestdailylogPage: () => import('./requestdailylog/requestdailylog').then((m) => m.RequestdailylogPage),
  RequestdailylognewPage: () => import('./requestdailylognew/requestdailylognew').then((m) => m.RequestdailylognewPage),
};
