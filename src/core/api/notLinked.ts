import { addPosLog } from '@/core/log/appLogger';
import { perStore } from '@/core/store/holder';
import { showToaster } from '@/core/toaster/toaster';
import { apiError, statusOf } from './errors';

const PAUSE_BETWEEN_NOTICES = 300_000;

const notices = perStore(() => ({ notLinkedAt: Number.NEGATIVE_INFINITY }));

/** The back office gave the cashpoint to another device, or took it away: each refused renewal would say so again. */
export function tellIfNotLinked(error: unknown): void {
  const told = notices();
  if (statusOf(error) !== 403 || Date.now() - told.notLinkedAt < PAUSE_BETWEEN_NOTICES) return;
  told.notLinkedAt = Date.now();
  void addPosLog(`Token refresh rejected with 403: ${JSON.stringify(apiError(error)?.response?.data ?? '')}`);
  showToaster('labels.auth.deviceNotLinkedToCashpoint', {
    type: 'error',
    icon: 'lock-alert-outline',
    placement: 'top',
    duration: 15_000,
  });
}
