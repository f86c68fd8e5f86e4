import { tour } from '@/testing/tour';
import { lateEarlyTour } from './tour';

tour(lateEarlyTour);
