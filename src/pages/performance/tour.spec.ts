import { tour } from '@/testing/tour';
import { performanceTour } from './tour';

tour(performanceTour);
