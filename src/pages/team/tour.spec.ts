import { tour } from '@/testing/tour';
import { teamTour } from './tour';

tour(teamTour);
