import { isWebSecondaryDisplay } from '@/core/platform/platform';
import { readAhead } from './tillDisk';

if (isWebSecondaryDisplay) void import('./guestDisplay');
else {
  readAhead();
  void import('./till');
}
