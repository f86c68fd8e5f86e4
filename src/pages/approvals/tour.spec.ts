import { tour } from '@/testing/tour';
import { approvalsTour } from './tour';

tour(approvalsTour);
