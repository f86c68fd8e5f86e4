import { tour } from '@/testing/tour';
import { learningTour } from './tour';

tour(learningTour);
