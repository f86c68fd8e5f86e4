import { tour } from '@/testing/tour';
import { attendanceTour } from './tour';

tour(attendanceTour);
