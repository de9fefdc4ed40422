import { messageOf } from '@/core/api/errors';
import { addPosErrorLog } from '@/core/log/appLogger';
import type { ThunkAction } from '@/core/store/thunk';
import { takePaymentId } from '@/features/counters/operations/rowIds';
import { selectInvoice } from '@/features/invoice/selectors';
import type { Invoice, InvoicePayment } from '@/features/invoice/types';
import { confirmApiWrittenPayment } from '@/features/payment/operations/confirmPayment';
import { goOn } from '@/features/payment/operations/goOn';
import { amountsOf } from '@/features/payment/rules/amounts';
import type { PaymentAmounts } from '@/features/payment/types';
import { setHotellinxTransferResolved, setHotellinxTransferUnconfirmed } from '../actions';
import { isOver } from '../rules/bills';
import { selectUnconfirmedTransfer } from '../selectors';
import type { HotelPaymentRecord, UnconfirmedTransfer } from '../types';
import { tellIfPaidTwice } from './messages';
import { readOfficeCopy } from './officeCopy';

/** By its number the back office's own copy of the payment is known for the same. Rejects while that can't be read. */
const numbered =
  (invoiceNo: number, payment: HotelPaymentRecord): ThunkAction<Promise<InvoicePayment>> =>
  async (dispatch) => {
    const { rowId } = payment;
    if (rowId) return { ...payment, rowId };
    const copy = await dispatch(readOfficeCopy(invoiceNo));
    return { ...payment, rowId: copy?.payment?.rowId ?? dispatch(takePaymentId()) };
  };

/** A payment that stands on its bill, and what the bill's page needs to know of it. */
export interface Booked {
  charge: UnconfirmedTransfer;
  amounts: PaymentAmounts;
  /** The bill had ended already. */
  wasOver: boolean;
  /** How the bill ended elsewhere, where that is known, with this payment on it. */
  whole?: Invoice;
}

/** The record goes as the payment comes, in one write to the disk. Whoever finds none any more books nothing. */
const write =
  (invoiceNo: number, payment: InvoicePayment, known: Invoice | undefined): ThunkAction<Promise<Booked | null>> =>
  async (dispatch, getState) => {
    const charge = selectUnconfirmedTransfer(getState(), invoiceNo);
    const held = selectInvoice(getState(), invoiceNo);
    const invoice = held ?? known;
    if (!charge || !invoice) return null;
    const payments = invoice.payments.filter(({ rowId }) => rowId !== payment.rowId);
    const amounts = amountsOf({ ...invoice, payments }, payment.paymentSum);
    const wasOver = isOver(held);
    const whole = wasOver && known?.payments.some(({ rowId }) => rowId === payment.rowId) ? known : undefined;
    const booked = { charge, amounts, wasOver, whole };
    dispatch(setHotellinxTransferResolved(invoiceNo));
    try {
      const { endInvoice } = await dispatch(confirmApiWrittenPayment(invoice, payment));
      return { ...booked, amounts: { ...amounts, endInvoice } };
    } catch (error) {
      void addPosErrorLog(`Room charge of invoice ${invoiceNo}: ${messageOf(error)}`);
      const isThere = selectInvoice(getState(), invoiceNo)?.payments.some(({ rowId }) => rowId === payment.rowId);
      if (isThere) return { ...booked, amounts: { ...amounts, endInvoice: false } };
      dispatch(setHotellinxTransferUnconfirmed(invoiceNo, { ...charge, answer: payment }));
      throw error;
    }
  };

/**
 * Puts a room charge onto its bill, which `known` describes should it have left the till. Rejects when that fails: then the
 * answer waits in the record, and the same can be tried again without asking the hotel.
 */
export const bookCharge =
  (invoiceNo: number, answer: HotelPaymentRecord, known?: Invoice): ThunkAction<Promise<Booked | null>> =>
  async (dispatch, getState) => {
    const charge = selectUnconfirmedTransfer(getState(), invoiceNo);
    if (!charge) return null;
    if (!answer.rowId && !charge.answer) dispatch(setHotellinxTransferUnconfirmed(invoiceNo, { ...charge, answer }));
    return dispatch(write(invoiceNo, await dispatch(numbered(invoiceNo, answer)), known));
  };

/** Whoever looks at the bill goes on from there. */
export const goOnWithBill =
  (invoiceNo: number, { charge, amounts, wasOver, whole }: Booked): ThunkAction =>
  (dispatch) => {
    dispatch(goOn(invoiceNo, amounts));
    dispatch(tellIfPaidTwice(invoiceNo, charge, wasOver, whole));
  };
