import { addPosErrorLog } from '@/core/log/appLogger';
import type { RootState } from '@/core/store/state';
import type { ThunkAction } from '@/core/store/thunk';
import { freshBills } from '@/features/billing/operations/freshBills';
import { submitInvoice } from '@/features/billing/operations/submitInvoice';
import { takesDiscounts } from '@/features/billing/rules/takesDiscounts';
import { setting } from '@/features/config/settings';
import { isRowPaidWithBonusPoints } from '@/features/discounts/rules/bonusPoints';
import { editInvoiceRowsBulk } from '@/features/invoice/actions';
import { clearPaid } from '@/features/invoice/rules/rowStatus';
import { hasNumberedCard } from '@/features/invoice/rules/rows';
import { selectInvoice, selectInvoiceRows } from '@/features/invoice/selectors';
import type { Invoice, InvoicePayment } from '@/features/invoice/types';
import { addLog } from '@/features/logs/actions';
import { composePaymentLog } from '@/features/logs/rules/paymentLogs';
import { wayOfPaying } from '@/features/paymentTypes/waysOfPaying';
import { startShiftSync } from '@/features/shifts/operations/syncUnsentShifts';
import { cancellationShifts } from '@/features/shifts/rules/paymentChanges';
import { selectPosShiftNo, selectShifts, selectWaiterShiftNo } from '@/features/shifts/selectors';
import { selectActiveWaiter } from '@/features/waiter/selectors';

function logOf(state: RootState, { paymentType, paymentSum, invoiceNo }: InvoicePayment) {
  const vxUserId = selectActiveWaiter(state)?.vxUserId ?? 0;
  return composePaymentLog({
    params: { paymentType, vxUserId, paymentSum: -paymentSum, invoiceRowsCount: 0 },
    invoiceNo,
    cashpointId: state.cashpoint.assigned?.cashpointId ?? -1,
    shiftNo: selectWaiterShiftNo(state, vxUserId),
    posShift: selectPosShiftNo(state),
  });
}

/** Tells the back office. Queued, so that an outage doesn't leave it with a payment that was given back. */
const requestCancellation = (payment: InvoicePayment) => {
  const effect = {
    url: 'Invoices/CancelPayments',
    method: 'delete',
    body: [payment],
    toasterMessageSuccess: 'labels.paymentCancellation.cancelSuccess',
    toasterMessageFail: 'labels.paymentCancellation.cancelFail',
  };
  const commit = { type: 'Payment/CANCEL_PAYMENT_SUCCESS', invoiceNo: payment.invoiceNo } as const;
  const rollback = { type: 'Payment/CANCEL_PAYMENT_FAILED' } as const;
  return { type: 'Payment/CANCEL_PAYMENT_REQUEST', meta: { offline: { effect, commit, rollback } } } as const;
};

/** Which prices a sale order has settled is known where it was accepted, and where the first payment was taken. */
const mayHideAgreedRows = (state: RootState, { fromOrder, own }: Invoice): boolean =>
  !!fromOrder && !own.agreedRows && !setting(state, 'ChangeRowAfterOrderAccept');

/**
 * Nothing is paid any more, but for what was paid with points or agreed on before: the other rows may change again, and
 * discounts with them. Where nobody knows what was agreed on, all keep their prices. A gift card that has its number stays on
 * the bill until somebody pays for it.
 */
const reopenRows =
  (invoiceNo: number): ThunkAction =>
  (dispatch, getState) => {
    const state = getState();
    const invoice = selectInvoice(state, invoiceNo);
    if (!invoice) return;
    const agreed = new Set(invoice.own.agreedRows);
    const keepsPrices = mayHideAgreedRows(state, invoice);
    const rows = selectInvoiceRows(state, invoiceNo).filter(
      (row) => !isRowPaidWithBonusPoints(row) && !agreed.has(row.rowId) && !hasNumberedCard(invoice, row),
    );
    const changes = rows.flatMap((row) => {
      const rowStatus = clearPaid(row.rowStatus);
      const discountEnabled = !keepsPrices && takesDiscounts(state, row);
      // Sent without need, it could undo what another till writes as it closes the bill by this payment.
      if (rowStatus === row.rowStatus && discountEnabled === row.discountEnabled) return [];
      return { invoiceNo, rowId: row.rowId, rowStatus, discountEnabled };
    });
    dispatch(editInvoiceRowsBulk(changes));
  };

interface Options {
  /** The back office knows of it already. */
  skipServerRequest?: boolean;
  /**
   * The payment whose money went back to where it came from. That is booked also when the back office has taken the payment
   * off the bill already.
   */
  returned?: InvoicePayment;
}

/**
 * Takes a payment off its bill, for money that the cashier hands back. False when it can't be taken off any more: a second
 * press finds it gone.
 */
export const cancelInvoicePayment =
  (
    { invoiceNo }: Pick<Invoice, 'invoiceNo'>,
    { rowId }: Pick<InvoicePayment, 'rowId'>,
    { skipServerRequest = false, returned }: Options = {},
  ): ThunkAction<Promise<boolean>> =>
  async (dispatch, getState) => {
    const state = getState();
    const invoice = selectInvoice(state, invoiceNo);
    // A bill that has ended stays paid; its money goes back by a credit invoice.
    if (!invoice || invoice.closed || (invoice.own.isOverThere && !returned)) return false;
    const held = invoice.payments;
    const payment = held.find((each) => each.rowId === rowId) ?? returned;
    if (!payment || invoice.own.cancelledPayments?.includes(rowId)) return false;
    const payments = held.filter((each) => each !== payment);
    const taker = { user: selectActiveWaiter(state), cashpoint: state.cashpoint.assigned };
    const shifts = cancellationShifts(selectShifts(state), payment, taker);

    const { paymentType, paymentSum } = payment;
    const params = {
      payments,
      payment,
      paymentType,
      paymentRowId: rowId,
      vxUserId: taker.user?.vxUserId ?? 0,
      invoiceNo,
    };
    dispatch({ type: 'Payment/CANCEL', params, invoiceNo, shifts });
    if (!skipServerRequest) dispatch(requestCancellation(payment));
    dispatch(addLog(logOf(state, payment)));
    dispatch(startShiftSync());

    const isLast = payments.length === 0;
    const onTakenBack = wayOfPaying(state, paymentType)?.onTakenBack;
    if (onTakenBack) {
      await dispatch(onTakenBack(invoiceNo, paymentSum, isLast)).catch((error) => {
        void addPosErrorLog(`The rows of invoice ${invoiceNo} keep what a payment did to them: ${error}`);
      });
    }
    if (isLast) dispatch(reopenRows(invoiceNo));
    // Another till may just have closed the bill by this payment. Its rows must go on saying that they were paid.
    freshBills().delete(invoiceNo);
    dispatch(submitInvoice(invoiceNo, true, false));
    return true;
  };
