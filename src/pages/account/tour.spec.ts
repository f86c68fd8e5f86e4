import { tour } from '@/testing/tour';
import { accountTour } from './tour';

tour(accountTour);
