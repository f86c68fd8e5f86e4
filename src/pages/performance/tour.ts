import { appraisalsOf } from '@sandbox/areas/performance/appraisals';
import { okrItems, todos } from '@sandbox/areas/performance/objectives';
import { administrator, employee, officer } from '@sandbox/company/people';
import type { World } from '@sandbox/company/world';
import type { Tour } from '@/tour/row';
import type { performanceScreens } from './screens';

const appraisal = (world: World, tenant: string) =>
  appraisalsOf(world, tenant).find(({ header }) => header.n1 === employee)!.header;

export const performanceTour: Tour<typeof performanceScreens> = {
  AppraisalListPage: { params: () => ({ data: 'HomePaperlessPage' }) },
  AppraisalPage: { params: (world) => ({ data: appraisal(world, 'demo') }) },
  EmotionGraphPage: { as: administrator },
  EmotionPage: { as: officer },
  EmployeeListPage: { as: officer },
  FlexibleApaPage: { as: officer, params: (world) => ({ data: appraisal(world, 'harbour') }) },
  HealthPage: {},
  OkrPage: { params: (world) => ({ data: okrItems(world).find(({ n4, n9 }) => n4 === '3' && n9 === employee) }) },
  TodolistPage: {},
  TodoPage: { params: (world) => ({ data: todos(world).find(({ n1 }) => n1 === employee) }) },
};
