import { isWebSecondaryDisplay } from '@/core/platform/platform';
import { readAhead } from './tillDisk';

if (isWebSecondaryDisplay) void import('./guestDisplay');
else {
  readAhead();
  // Asked for by itself, the store's code comes in files of its own, which the browser takes in side by side with the rest.
  void import('./store');
  void import('./till');
}
