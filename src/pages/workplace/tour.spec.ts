import { tour } from '@/testing/tour';
import { workplaceTour } from './tour';

tour(workplaceTour);
