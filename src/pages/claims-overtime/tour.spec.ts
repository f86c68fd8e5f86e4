import { tour } from '@/testing/tour';
import { claimsOvertimeTour } from './tour';

tour(claimsOvertimeTour);
