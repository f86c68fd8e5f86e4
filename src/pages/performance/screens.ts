export const performanceScreens = {
  AppraisalListPage: () => import('./appraisals/appraisal-list/appraisal-list').then((m) => m.AppraisalListPage),
  AppraisalPage: () => import('./appraisals/appraisal/appraisal').then((m) => m.AppraisalPage),
  EmotionGraphPage: () => import('./wellbeing/emotion-graph/emotion-graph').then((m) => m.EmotionGraphPage),
  EmotionPage: () => import('./wellbeing/emotion/emotion').then((m) => m.EmotionPage),
  EmployeeListPage: () => import('./appraisals/employee-list/employee-list').then((m) => m.EmployeeListPage),
  FlexibleApaPage: () => import('./appraisals/flexible-apa/flexible-apa').then((m) => m.FlexibleApaPage),
  HealthPage: () => import('./wellbeing/health/health').then((m) => m.HealthPage),
  OkrPage: () => import('./objectives/okr/okr').then((m) => m.OkrPage),
  TodolistPage: () => import('./objectives/todolist/todolist').then((m) => m.TodolistPage),
  TodoPage: () => import('./objectives/todo/todo').then((m) => m.TodoPage),
};
