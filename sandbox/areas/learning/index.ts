import type { Answers, World } from '../../company/world.ts';
import { courseAnswers } from './courses.ts';
import { documentAnswers } from './documents.ts';
import { feedbackAnswers } from './feedback.ts';
import { surveyAnswers } from './surveys.ts';

/** Surveys, documents, feedback on training, and the learning site. */
export function learning(world: World): Answers {
  return { ...surveyAnswers(world), ...documentAnswers(world), ...feedbackAnswers(world), ...courseAnswers(world) };
}
