import { fetchData } from '@/core/api/fetchData';
import type { RootState } from '@/core/store/state';
import type { ThunkAction } from '@/core/store/thunk';
import { roundMoney } from '@/core/utils/numbers';
import { mayBeStored } from '@/features/invoice/rules/stored';
import type { InvoiceRow } from '@/features/invoice/types';
import type { IssuedVoucher } from '../types';

/** What other bills have taken from it that still wait here to be sent, after an outage perhaps for minutes. */
const unsentUses = ({ invoiceRows }: RootState, voucherNo: string, onBill: number | undefined): InvoiceRow[] =>
  [...invoiceRows.list].flatMap(([invoiceNo, rows]) =>
    invoiceNo === onBill ? [] : rows.filter((row) => row.voucherNo === voucherNo && !mayBeStored(row)),
  );

/**
 * Nothing when nobody was ever given such a number. What was scanned stays one part of the address. `onBill` is where it
 * is to be used: that has rules of its own for what it holds already.
 */
export const loadVoucherDataByNo =
  (voucherNo: string, onBill?: number): ThunkAction<Promise<IssuedVoucher | null>> =>
  async (_dispatch, getState) => {
    const voucher = await fetchData<IssuedVoucher | null>(`Vouchers/${encodeURIComponent(voucherNo)}`);
    if (!voucher?.voucherNo) return null;
    const uses = unsentUses(getState(), voucher.voucherNo, onBill);
    if (uses.length === 0) return voucher;
    const { useTimes, remainingValue } = voucher;
    const taken = uses.reduce((sum, { quantity, discountPrice }) => sum - quantity * discountPrice, 0);
    return {
      ...voucher,
      useTimes: useTimes == null ? useTimes : useTimes - uses.length,
      remainingValue: remainingValue == null ? remainingValue : roundMoney(remainingValue - taken),
    };
  };
