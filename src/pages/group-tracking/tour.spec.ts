import { tour } from '@/testing/tour';
import { groupTrackingTour } from './tour';

tour(groupTrackingTour);
