/*
 * Answers from the store whether gift cards can be used at this till and which bills have a charge
 * of unknown outcome. Attempts past their age limit are treated as absent, even while they are
 * still stored. Shop-wide conditions are tested before the till's own setting.
 */
import { createSelector } from 'reselect';
import { ModuleId } from '@/core/constants/moduleIds';
import type { RootState } from '@/core/store/state';
import { isModuleActive } from '@/features/config/selectors';
import { selectPayment } from '@/features/payment/selectors';
import { selectPaymentType } from '@/features/paymentTypes/selectors';
import { isForgotten } from './rules/age';
import type { GiftoAttempt } from './types';

export const selectGiftoPaymentTypeId = ({ gifto }: RootState): number | null => gifto.paymentTypeId;

export function selectUnconfirmedGiftoAttempt({ gifto }: RootState, invoiceNo: number): GiftoAttempt | undefined {
  // Without a payment type a stored attempt is ignored.
  const attempt = gifto.paymentTypeId === null ? undefined : gifto.unconfirmedAttempts[invoiceNo];
  return attempt && !isForgotten(attempt) ? attempt : undefined;
}

/**
 * Only the list of numbers is memoized. Age depends on the clock, not on the store, so a cached
 * age test would go on listing attempts that have expired since.
 */
const selectBillsWithAttempts = createSelector(
  ({ gifto }: RootState) => gifto.unconfirmedAttempts,
  (attempts) => Object.keys(attempts).map(Number),
);

/** The bills for which a card may have been charged. */
export const selectOpenCharges = (state: RootState): readonly number[] =>
  selectBillsWithAttempts(state).filter((invoiceNo) => selectUnconfirmedGiftoAttempt(state, invoiceNo));

/** The shop takes these cards. */
function isGiftoAvailable(state: RootState): boolean {
  const { paymentTypeId } = state.gifto;
  // A store code that is missing or made of spaces only makes the cards unavailable.
  const { salepoint_gifto_store_code: storeCode } = state.cashpoint.salePointAttributes;
  return (
    paymentTypeId !== null &&
    isModuleActive(state, ModuleId.gifto) &&
    !!storeCode?.textValue?.trim() &&
    !!selectPaymentType(state, paymentTypeId)
  );
}

/** This till takes them, too. */
export function isGiftoEnabled(state: RootState): boolean {
  if (!isGiftoAvailable(state)) return false;
  // For payment type 7 this is "enablecstmpay_7". It is in lower case because the setting names
  // are lowered before they are compared.
  const flag = `enablecstmpay_${state.gifto.paymentTypeId}`;
  const entry = Object.entries(selectPayment(state).availablePaymentTypes).find(
    ([name]) => name.toLowerCase() === flag,
  );
  // A till without this setting takes the cards; only a stored false turns them off.
  return entry?.[1] ?? true;
}
