import { tour } from '@/testing/tour';
import { dailyLogTour } from './tour';

tour(dailyLogTour);
