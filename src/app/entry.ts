import { isWebSecondaryDisplay } from '@/core/platform/platform';
import { readAhead } from './tillDisk';

if (!isWebSecondaryDisplay) readAhead();
void import('./till');
