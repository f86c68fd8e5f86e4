import { tour } from '@/testing/tour';
import { locationsTour } from './tour';

tour(locationsTour);
