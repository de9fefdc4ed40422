import { showToaster } from '@/core/toaster/toaster';
import type { PlainTranslationKey } from '@/translations/key';
import { i18n } from '@/translations/translate';
import type { CardRefusal } from '../rules/clientCardLimits';

/** Tells the cashier why nothing was booked, and ends the payment. */
export function refuse(reason: PlainTranslationKey): never {
  showToaster(reason, { type: 'error' });
  throw new Error(i18n.t(reason));
}

export function refuseCard({ reason, maxSum = '' }: CardRefusal): never {
  const key = `labels.clientPayment.${reason}` as const;
  showToaster(key, { type: 'error', i18nOptions: { maxSum } });
  throw new Error(i18n.t(key, { maxSum }));
}
