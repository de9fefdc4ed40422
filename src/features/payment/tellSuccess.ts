import { showToaster } from '@/core/toaster/toaster';

/** The message lies where the next guest's payment is confirmed: guests who share a bill pay one after the other. */
export const tellSuccess = (): void => {
  showToaster('labels.transaction.success', { type: 'success', placement: 'bottom', duration: 1500 });
};
