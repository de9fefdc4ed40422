import { i18n } from '@/translations/translate';
import { paymentFacts } from '../facts';
import type { PaymentType } from '../types';

/** The name of a type in the language of the screen; a type that isn't known has none. */
export function paymentTypeName(paymentTypeId: number, paymentTypes: readonly PaymentType[]): string | undefined {
  const { title } = paymentFacts(paymentTypeId);
  return title ? i18n.t(title) : paymentTypes.find((type) => type.paymentTypeId === paymentTypeId)?.description;
}
