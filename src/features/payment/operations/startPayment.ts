import { ProductTypeId } from '@/core/constants/enums';
import type { RootState } from '@/core/store/state';
import type { ThunkAction } from '@/core/store/thunk';
import { showToaster } from '@/core/toaster/toaster';
import { runWaitingDiscounts } from '@/features/billing/operations/discountRuns';
import { handleCalculateInvoiceSum } from '@/features/billing/operations/sums';
import { clientsJoining } from '@/features/crm/operations/addClientCardToInvoice';
import { withoutTakenOff } from '@/features/invoice/rules/rows';
import { selectInvoice, selectInvoiceRows } from '@/features/invoice/selectors';
import type { Invoice, InvoiceRow } from '@/features/invoice/types';
import { openCharge, wayOfPaying } from '@/features/paymentTypes/waysOfPaying';
import {
  addReturnGiftProductToInvoice,
  removeReturnGiftProductFromInvoice,
} from '@/features/vouchers/operations/returnGift';

/** A gift card that comes back, by its number or by its product. */
function returnedGiftCard({ products }: RootState, rows: readonly InvoiceRow[]): InvoiceRow | undefined {
  const isReturned = ({ quantity, productId }: InvoiceRow): boolean => {
    const product = products.products[productId];
    return quantity < 0 && product?.productTypeId === ProductTypeId.GiftCard && !product.voucherId;
  };
  return rows.find(({ voucherNo }) => !!voucherNo) ?? withoutTakenOff(rows).find(isReturned);
}

/** What there is to pay, after a returned gift card has taken what it can. */
const sumToPay =
  (invoiceNo: number): ThunkAction<number> =>
  (dispatch, getState) => {
    const readSum = () => selectInvoice(getState(), invoiceNo)?.invoiceSum ?? 0;
    // An earlier payment that broke off may have left its return gift, and the bill has changed since.
    if (readSum() !== 0) dispatch(removeReturnGiftProductFromInvoice(invoiceNo));
    const sum = readSum();
    const row = sum < 0 ? returnedGiftCard(getState(), selectInvoiceRows(getState(), invoiceNo)) : undefined;
    return row ? dispatch(addReturnGiftProductToInvoice(invoiceNo, sum, row)) : sum;
  };

/**
 * Begins to pay a bill, with the prices that hold now; without a type the cashier chooses one. A charge of which nobody knows
 * how it ended comes first.
 */
export const startPayment =
  ({ invoiceNo }: Pick<Invoice, 'invoiceNo'>, paymentTypeId: number | null = null): ThunkAction<Promise<void>> =>
  async (dispatch, getState) => {
    const joining = clientsJoining({ invoiceNo });
    if (joining) await joining;
    dispatch(runWaitingDiscounts(invoiceNo));
    // The head may have come from a till that didn't know of all rows yet.
    dispatch(handleCalculateInvoiceSum(invoiceNo));
    const state = getState();
    const open = openCharge(state, invoiceNo);
    const isLocked = open !== null && paymentTypeId !== null && paymentTypeId !== open;
    if (isLocked) showToaster('labels.gifto.otherPaymentLocked', { type: 'error' });
    const sum = dispatch(sumToPay(invoiceNo));
    dispatch({ type: 'Payment/START', sum, invoiceNo, paymentTypeId: open ?? paymentTypeId });
  };

/** The cashier has chosen how to pay. */
export const startPaymentWithType =
  ({ invoiceNo }: Pick<Invoice, 'invoiceNo'>, paymentTypeId: number): ThunkAction<Promise<void>> =>
  async (dispatch, getState) => {
    const way = wayOfPaying(getState(), paymentTypeId);
    const seen = selectInvoice(getState(), invoiceNo);
    if (seen && way?.prepare) await dispatch(way.prepare(seen));
    const invoice = selectInvoice(getState(), invoiceNo);
    if (!invoice) return;
    // Only now is it known what was to be read for it, such as the client's card.
    const refusal = way?.whyNotNow?.(getState(), invoice);
    if (refusal) {
      showToaster(refusal, { type: 'error' });
      return;
    }
    await dispatch(startPayment(invoice, paymentTypeId));
  };
