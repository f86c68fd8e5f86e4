import { tour } from '@/testing/tour';
import { summariesTour } from './tour';

tour(summariesTour);
