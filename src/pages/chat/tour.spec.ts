import { tour } from '@/testing/tour';
import { chatTour } from './tour';

tour(chatTour);
