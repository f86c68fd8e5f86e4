import { tour } from '@/testing/tour';
import { shellTour } from './tour';

tour(shellTour);
