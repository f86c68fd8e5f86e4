import { tour } from '@/testing/tour';
import { leaveTour } from './tour';

tour(leaveTour);
