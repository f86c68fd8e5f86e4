import { tour } from '@/testing/tour';
import { requestsTour } from './tour';

tour(requestsTour);
