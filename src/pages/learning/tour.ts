import { courses, described } from '@sandbox/areas/learning/courses';
import { surveys } from '@sandbox/areas/learning/surveys';
import { administrator } from '@sandbox/company/people';
import type { World } from '@sandbox/company/world';
import { surveyRow } from '@/records/learning/survey';
import type { Tour } from '@/tour/row';
import type { learningScreens } from './screens';

const survey = (place: number) => (world: World) => ({ data: surveyRow(surveys(world)[place]) });
const learner = { email: 'ayechan@demo.example', name: 'Ma_Aye_Chan_1003', syskey: 1003 };
const [course] = courses;
const sections = ['Regulations', 'Others', 'Warning Letters', 'Self'];

export const learningTour: Tour<typeof learningScreens> = {
  AdminSubquestionPage: { as: administrator, params: survey(0) },
  CourseDetailDataPage: {
    params: () => ({
      title: 'Getting started',
      data: {
        t6: course.id,
        arr: [
          ['html', 'text-1-1-1'],
          ['video', 'video-1-1-1'],
        ],
      },
    }),
  },
  CourseDetailPage: { params: () => ({ ...learner, course: course.id, courseName: course.name }) },
  ElearningdetailPage: { params: (world) => ({ course_ID: course.id, dataSet: described(world, course), flag: true }) },
  ElearninglistPage: {
    params: (world) => ({ org: course.org, datalist: courses.slice(0, 2).map((listed) => described(world, listed)) }),
  },
  ElearningPage: {},
  EnrollmentRegisterPage: { params: () => ({ ...learner, course_ID: course.id }) },
  FeedbacklistPage: {},
  FeedbackquePage: { params: () => ({ data: 702 }) },
  HandbooklistPage: { params: () => ({ menu: sections.map((name, place) => ({ key: place + 1, name })) }) },
  MySurveyDetailPage: { params: survey(0) },
  OpenDocPage: {
    params: ({ files }) => ({ data: files.address('order/Employee Handbook.pdf'), name: 'Employee Handbook.pdf' }),
  },
  SubquestionlistPage: { params: survey(0) },
  SurveyAnswerPage: { params: survey(3) },
  SurveyPage: { params: () => ({ from: 'home' }) },
  SurveyResultPage: {
    as: administrator,
    params: () => ({
      data: {
        t1: 'Where shall we go?',
        data: [
          { t1: 'Bagan', vote_amount: 7 },
          { t1: 'Inle Lake', vote_amount: 12 },
        ],
      },
    }),
  },
  TrainingPage: { params: () => ({ data: 'MyApp' }) },
};
