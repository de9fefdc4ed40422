import type { RootState } from '@/core/store/state';
import type { ThunkAction } from '@/core/store/thunk';
import { roundMoney } from '@/core/utils/numbers';
import { runWaitingDiscounts } from '@/features/billing/operations/discountRuns';
import type { Device } from '@/features/devices/types';
import { getToPaySum } from '@/features/invoice/rules/payments';
import { selectInvoice } from '@/features/invoice/selectors';
import type { Invoice } from '@/features/invoice/types';
import { refuse } from '@/features/payment/operations/refuse';
import { settledBill } from '@/features/payment/operations/settledBill';
import { sellsVouchersOffline } from '@/features/payment/selectors';
import type { PaymentAmounts } from '@/features/payment/types';
import { cardTerminal } from '@/features/terminals/cardTerminal';
import { takeCardPayment } from '../run/cardPayment';
import type { Charge } from '../run/charge';
import { draftRecord } from '../run/charge';
import { showRun } from '../run/state';
import { converse } from '../run/talk';

function restOf(state: RootState, invoiceNo: number): number {
  const invoice = selectInvoice(state, invoiceNo);
  return invoice ? getToPaySum(invoice) : 0;
}

/** The guest's card may bring a discount: then less is due than the cashier has seen. */
const readCard =
  (invoice: Invoice, order: Charge): ThunkAction<Promise<number>> =>
  async (dispatch, getState) => {
    const { device, sum } = order;
    const terminal = cardTerminal(device.deviceId);
    const read = terminal?.readCard;
    if (!read) return sum;
    await dispatch(converse(draftRecord(getState(), order), () => read(invoice, sum, device)));
    dispatch(runWaitingDiscounts(invoice.invoiceNo));
    return Math.min(sum, restOf(getState(), invoice.invoiceNo));
  };

const prepare =
  (seen: Invoice, order: Charge): ThunkAction<Promise<Charge>> =>
  async (dispatch, getState) => {
    const invoice = dispatch(settledBill(seen));
    const { invoiceNo } = invoice;
    if (sellsVouchersOffline(getState(), invoiceNo)) refuse('labels.payment.canNotSellVouchersWhileOffline');
    const isDue = (sum: number) => sum > 0 && sum <= restOf(getState(), invoiceNo);
    // The terminal charges both together: a tip below 0 would pay the bill with less than it says.
    if (!isDue(order.sum) || !(order.tip >= 0)) refuse('labels.transaction.invalidSum');
    const sum = await dispatch(readCard(invoice, order));
    if (!isDue(sum)) refuse('labels.transaction.invalidSum');
    showRun({ total: roundMoney(sum + order.tip) });
    return { ...order, sum };
  };

/** Pays a bill, or a part of it, by card on that terminal. */
export const payByCard =
  (
    seen: Invoice,
    { currentPayment: sum, emvTip: tip = 0 }: PaymentAmounts,
    device: Device,
  ): ThunkAction<Promise<boolean>> =>
  (dispatch) => {
    const { invoiceNo } = seen;
    const order = { device, invoiceNo, sum, tip };
    return dispatch(takeCardPayment({ invoiceNo, total: roundMoney(sum + tip), prepare: () => prepare(seen, order) }));
  };
