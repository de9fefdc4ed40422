/*
 * Records what is still open about gift card money: charges without a known result, and payments
 * on their way back to a card. For an open bill's payment a return is asked, may be marked as
 * counted, and is then settled. For closed bills, returned payments are listed by bill until they
 * are booked. Renumbering a bill takes its attempt along.
 */
import { createReducer, withFields } from '@/core/store/reducer';
import { removeKeys } from '@/core/utils/lists';
import { isForgotten } from './rules/age';
import type { GiftoCreditPayment, GiftoState } from './types';

const initial: GiftoState = { paymentTypeId: null, unconfirmedAttempts: {}, returned: {}, returning: {} };

/** What has gone back for a bill beside this payment. */
const otherReturns = (
  { returned }: GiftoState,
  invoiceNo: number,
  { terminalTransactionId }: Pick<GiftoCreditPayment, 'terminalTransactionId'>,
): GiftoCreditPayment[] =>
  (returned[invoiceNo] ?? []).filter((each) => each.terminalTransactionId !== terminalTransactionId);

export const giftoReducer = createReducer(initial, {
  'Gifto/SET_CONFIG': (state, { paymentTypeId }) => withFields(state, { paymentTypeId }),
  'Gifto/ATTEMPT_UNCONFIRMED': (state, { invoiceNo, attempt }) => {
    // Old attempts are cleared out whenever a new one is stored. Their age is measured against the
    // new one's time, not the clock, so the result depends on state and action alone: one sent
    // 86,400,000 ms earlier is dropped.
    const kept = Object.entries(state.unconfirmedAttempts).filter(([, each]) => !isForgotten(each, attempt.sentAt));
    // The new attempt comes last and so replaces an earlier one of the same bill.
    return withFields(state, { unconfirmedAttempts: { ...Object.fromEntries(kept), [invoiceNo]: attempt } });
  },
  'Gifto/ATTEMPT_RESOLVED': (state, { invoiceNo }) =>
    withFields(state, { unconfirmedAttempts: removeKeys(state.unconfirmedAttempts, [invoiceNo]) }),
  'Gifto/RETURN_ASKED': (state, { payment, askedAt }) =>
    withFields(state, { returning: { ...state.returning, [payment.rowId]: { payment, askedAt } } }),
  'Gifto/RETURN_COUNTED': (state, { rowId }) => {
    const asked = state.returning[rowId];
    // Without an asked return there is no payment to mark, and a bare flag would make a broken
    // entry.
    if (!asked) return state;
    return withFields(state, { returning: { ...state.returning, [rowId]: { ...asked, isCounted: true } } });
  },
  'Gifto/RETURN_SETTLED': (state, { rowId }) => withFields(state, { returning: removeKeys(state.returning, [rowId]) }),
  'Gifto/RETURNED': (state, { invoiceNo, payment }) =>
    withFields(state, {
      returned: { ...state.returned, [invoiceNo]: [...otherReturns(state, invoiceNo, payment), payment] },
    }),
  'Gifto/RETURN_BOOKED': (state, { invoiceNo, payment }) => {
    const left = otherReturns(state, invoiceNo, payment);
    // When the last payment is booked, the bill's key goes too, so no empty lists pile up.
    const returned =
      left.length > 0 ? { ...state.returned, [invoiceNo]: left } : removeKeys(state.returned, [invoiceNo]);
    return withFields(state, { returned });
  },
  'Invoice/RENUMBER': (state, { invoiceNo, newInvoiceNo, paymentIds }) => {
    const attempt = state.unconfirmedAttempts[invoiceNo];
    if (!attempt) return state;
    // If bill 12 becomes 30 and its payment 4 becomes 9, the attempt moves to 30 with rowId 9. A
    // payment without a new number keeps its old one, so a retry still names the right payment.
    const moved = { ...attempt, rowId: paymentIds.get(attempt.rowId) ?? attempt.rowId };
    const others = removeKeys(state.unconfirmedAttempts, [invoiceNo]);
    return withFields(state, { unconfirmedAttempts: { ...others, [newInvoiceNo]: moved } });
  },
});
