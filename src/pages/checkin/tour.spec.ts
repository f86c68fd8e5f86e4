import { tour } from '@/testing/tour';
import { checkinTour } from './tour';

tour(checkinTour);
