export const learningScreens = {
  AdminSubquestionPage: () =>
    import('./surveys/admin-subquestion/admin-subquestion').then((m) => m.AdminSubquestionPage),
  CourseDetailDataPage: () =>
    import('./courses/course-detail-data/course-detail-data').then((m) => m.CourseDetailDataPage),
  CourseDetailPage: () => import('./courses/course-detail/course-detail').then((m) => m.CourseDetailPage),
  ElearningdetailPage: () => import('./courses/elearningdetail/elearningdetail').then((m) => m.ElearningdetailPage),
  ElearninglistPage: () => import('./courses/elearninglist/elearninglist').then((m) => m.ElearninglistPage),
  ElearningPage: () => import('./courses/elearning/elearning').then((m) => m.ElearningPage),
  EnrollmentRegisterPage: () =>
    import('./courses/enrollment-register/enrollment-register').then((m) => m.EnrollmentRegisterPage),
  FeedbacklistPage: () => import('./feedback/feedbacklist/feedbacklist').then((m) => m.FeedbacklistPage),
  FeedbackquePage: () => import('./feedback/feedbackque/feedbackque').then((m) => m.FeedbackquePage),
  HandbooklistPage: () => import('./documents/handbooklist/handbooklist').then((m) => m.HandbooklistPage),
  MySurveyDetailPage: () => import('./surveys/my-survey-detail/my-survey-detail').then((m) => m.MySurveyDetailPage),
  OpenDocPage: () => import('./documents/open-doc/open-doc').then((m) => m.OpenDocPage),
  SubquestionlistPage: () => import('./surveys/subquestionlist/subquestionlist').then((m) => m.SubquestionlistPage),
  SurveyAnswerPage: () => import('./surveys/survey-answer/survey-answer').then((m) => m.SurveyAnswerPage),
  SurveyPage: () => import('./surveys/survey-list/survey-list').then((m) => m.SurveyPage),
  SurveyResultPage: () => import('./surveys/survey-result/survey-result').then((m) => m.SurveyResultPage),
  TrainingPage: () => import('./training/training').then((m) => m.TrainingPage),
};
