import { tour } from '@/testing/tour';
import { homeTour } from './tour';

tour(homeTour);
