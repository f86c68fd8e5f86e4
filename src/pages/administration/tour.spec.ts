import { tour } from '@/testing/tour';
import { administrationTour } from './tour';

tour(administrationTour);
