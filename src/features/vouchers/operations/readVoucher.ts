import { fetchData } from '@/core/api/fetchData';
import type { RootState } from '@/core/store/state';
import type { ThunkAction } from '@/core/store/thunk';
import { roundMoney } from '@/core/utils/numbers';
import { withTimeLimit } from '@/core/utils/timeLimit';
import { isUsedGiftCard } from '@/features/invoice/rules/rows';
import { mayBeStored } from '@/features/invoice/rules/stored';
import { selectInvoice } from '@/features/invoice/selectors';
import type { Invoice, InvoiceRow } from '@/features/invoice/types';
import type { IssuedVoucher } from '../types';

/**
 * The back office counts a use once its bill has ended there, and may answer later: meanwhile the next of a family come in on
 * the same ticket. A bill whose sending has failed counts for nothing there until it has gone again.
 */
const mayBeCounted = ({ own }: Invoice): boolean => own.isOverThere || (own.fetching && !!own.sentLast?.closed);

/** What other bills have taken from it and the back office doesn't know of: guests may sit over them for hours. */
const uncountedUses = (state: RootState, voucherNo: string, onBill: number | undefined): InvoiceRow[] =>
  [...state.invoiceRows.list].flatMap(([invoiceNo, rows]) => {
    const header = selectInvoice(state, invoiceNo);
    if (invoiceNo === onBill || header?.canceled) return [];
    const isCounted = !header || mayBeCounted(header);
    return rows.filter((row) => row.voucherNo === voucherNo && isUsedGiftCard(row) && !(isCounted && mayBeStored(row)));
  });

/** People stand in line behind whoever holds out a ticket. */
const LONGEST_WAIT = 10_000;

/**
 * Nothing when nobody was ever given such a number. What was scanned stays one part of the address. `onBill` is where it
 * is to be used: that has rules of its own for what it holds already.
 */
export const loadVoucherDataByNo =
  (voucherNo: string, onBill?: number): ThunkAction<Promise<IssuedVoucher | null>> =>
  async (_dispatch, getState) => {
    const voucher = await withTimeLimit(LONGEST_WAIT, (signal) =>
      fetchData<IssuedVoucher | null>(`Vouchers/${encodeURIComponent(voucherNo)}`, {}, undefined, { signal }),
    );
    if (!voucher?.voucherNo) return null;
    const uses = uncountedUses(getState(), voucher.voucherNo, onBill);
    if (uses.length === 0) return voucher;
    const { useTimes, remainingValue } = voucher;
    const taken = uses.reduce((sum, { quantity, discountPrice }) => sum - quantity * discountPrice, 0);
    return {
      ...voucher,
      useTimes: useTimes == null ? useTimes : useTimes - uses.length,
      remainingValue: remainingValue == null ? remainingValue : roundMoney(remainingValue - taken),
    };
  };
