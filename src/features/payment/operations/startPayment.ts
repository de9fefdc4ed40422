import { PaymentTypeId, ProductTypeId } from '@/core/constants/enums';
import { addPosErrorLog } from '@/core/log/appLogger';
import { service } from '@/core/services';
import type { RootState } from '@/core/store/state';
import type { ThunkAction } from '@/core/store/thunk';
import { showToaster } from '@/core/toaster/toaster';
import { runWaitingDiscounts } from '@/features/billing/operations/discountRuns';
import { handleCalculateInvoiceSum } from '@/features/billing/operations/sums';
import type { ClientCard } from '@/features/clients/types';
import { getToPaySum } from '@/features/invoice/rules/payments';
import { selectInvoice, selectInvoiceRows } from '@/features/invoice/selectors';
import type { Invoice, InvoiceRow } from '@/features/invoice/types';
import { paymentFacts } from '@/features/paymentTypes/facts';
import { sellsVouchersOffline } from '../selectors';

/** A gift card that comes back, by its number or by its product. */
function returnedGiftCard({ products }: RootState, rows: readonly InvoiceRow[]): InvoiceRow | undefined {
  const isReturned = ({ quantity, productId }: InvoiceRow): boolean => {
    const product = products.products[productId];
    return quantity < 0 && product?.productTypeId === ProductTypeId.GiftCard && !product.voucherId;
  };
  return rows.find(({ voucherNo }) => !!voucherNo) ?? rows.find(isReturned);
}

/** What there is to pay, after a returned gift card has taken what it can. */
async function sumToPay(state: RootState, invoiceNo: number, sum: number): Promise<number> {
  const addGift = service('addReturnGiftProductToInvoice');
  const row = sum < 0 && addGift ? returnedGiftCard(state, selectInvoiceRows(state, invoiceNo)) : undefined;
  if (!row || !addGift) return sum;
  return addGift(invoiceNo, sum, row).catch((error) => {
    void addPosErrorLog(`No return gift on invoice ${invoiceNo}: ${error}`);
    return sum;
  });
}

/** Begins to pay a bill, with the prices that hold now; without a type the cashier chooses one. */
export const startPayment =
  ({ invoiceNo }: Pick<Invoice, 'invoiceNo'>, paymentTypeId: number | null = null): ThunkAction<Promise<void>> =>
  async (dispatch, getState) => {
    dispatch(runWaitingDiscounts(invoiceNo));
    // The head may have come from a till that didn't know of all rows yet.
    dispatch(handleCalculateInvoiceSum(invoiceNo));
    const state = getState();
    const gifto = service('giftoStatus')?.(state, invoiceNo);
    const isLocked = !!gifto?.isAttemptUnconfirmed && paymentTypeId !== null && paymentTypeId !== gifto.paymentTypeId;
    if (isLocked) showToaster('labels.gifto.otherPaymentLocked', { type: 'error' });
    const started = isLocked ? gifto.paymentTypeId : paymentTypeId;
    const invoiceSum = selectInvoice(state, invoiceNo)?.invoiceSum ?? 0;
    const sum = invoiceSum < 0 ? await sumToPay(state, invoiceNo, invoiceSum) : invoiceSum;
    dispatch({ type: 'Payment/START', sum, invoiceNo, paymentTypeId: started });
  };

/** What the card held when it was read may be spent by now. */
const readCardAgain =
  (invoice: Invoice): ThunkAction<Promise<unknown>> =>
  async (_dispatch, getState) => {
    const card = getState().clientCards.selectedClient as ClientCard | null;
    if (!card?.clientCardId) return;
    await service('paymentClients')
      ?.getClientCardById(card.clientCardId, invoice)
      .catch((error) => addPosErrorLog(`The balance of the client's card may be old: ${error}`));
  };

const { emv, tapToPay } = PaymentTypeId;

/** The cashier has chosen how to pay. */
export const startPaymentWithType =
  ({ invoiceNo }: Pick<Invoice, 'invoiceNo'>, paymentTypeId: number): ThunkAction<Promise<void>> =>
  async (dispatch, getState) => {
    const invoice = selectInvoice(getState(), invoiceNo);
    if (!invoice) return;
    const isByCard = paymentTypeId === emv || paymentTypeId === tapToPay;
    if (isByCard && getToPaySum(invoice) <= 0) {
      showToaster('labels.transaction.invalidSum', { type: 'error' });
      return;
    }
    if (paymentTypeId === emv && sellsVouchersOffline(getState(), invoiceNo)) {
      showToaster('labels.payment.canNotSellVouchersWhileOffline', { type: 'error' });
      return;
    }
    if (paymentFacts(paymentTypeId).isClientCard) await dispatch(readCardAgain(invoice));
    await dispatch(startPayment(invoice, paymentTypeId));
  };
