import { tour } from '@/testing/tour';
import { payslipTour } from './tour';

tour(payslipTour);
