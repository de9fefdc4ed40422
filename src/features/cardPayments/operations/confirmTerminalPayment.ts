import { CREDIT_BILL } from '@/core/constants/codes';
import { PaymentTypeId } from '@/core/constants/enums';
import { addPosErrorLog, addPosLog } from '@/core/log/appLogger';
import type { RootState } from '@/core/store/state';
import type { ThunkAction } from '@/core/store/thunk';
import { selectCashStep } from '@/features/config/selectors';
import { canCloseInvoice, isTip } from '@/features/invoice/rules/payments';
import { takesPayments } from '@/features/invoice/rules/stored';
import { selectInvoice, selectInvoiceRows } from '@/features/invoice/selectors';
import type { Invoice, InvoicePayment } from '@/features/invoice/types';
import { mayCloseAtOnce } from '@/features/payment/closing/ending';
import { confirmPayment } from '@/features/payment/operations/confirmPayment';
import { paymentFacts } from '@/features/paymentTypes/facts';
import { builtInType } from '@/features/paymentTypes/rules/builtInType';
import { selectPaymentType } from '@/features/paymentTypes/selectors';
import type { Taker } from '@/features/shifts/rules/paymentChanges';
import { generatePaymentShiftObject } from '@/features/shifts/rules/paymentChanges';
import { selectShiftsOfSale } from '@/features/shifts/selectors';
import type { ShiftRecord } from '@/features/shifts/types';
import { selectActiveWaiter } from '@/features/waiter/selectors';
import { maskPan } from '../cardNumber';

/** One payment that a terminal has taken or given back; what goes back is below 0. */
export interface TerminalPayment {
  invoice: Invoice;
  /** Taken before, so that a repetition is known for what it is. */
  rowId: number;
  saleAmount: number;
  paymentTypeId?: number;
  stan?: string;
  terminalTransactionId?: string;
  /** Null on a payment that the back office has kept without it. */
  card?: string | null;
  cardName?: string;
  additionalInfo?: string;
  paymentTime?: string;
  /** Who began the payment; else whoever is at the till now. */
  vxUserId?: number;
  paymentDevice?: number | null;
}

function takerOf({ user, waiter, cashpoint }: RootState, vxUserId: number | undefined): Taker {
  const active = waiter.activeWaiter;
  const starter = vxUserId === undefined || vxUserId === active?.vxUserId ? active : null;
  const known = starter ?? [...user.users, ...user.allUsers].find((each) => each.vxUserId === vxUserId);
  return { user: known ?? (vxUserId === undefined ? null : { vxUserId }), cashpoint: cashpoint.assigned };
}

function recordOf(state: RootState, { user, cashpoint }: Taker, payment: TerminalPayment): InvoicePayment {
  const { invoice, paymentTypeId = PaymentTypeId.emv, card } = payment;
  const { paying, tip } = selectPaymentType(state, paymentTypeId) ?? builtInType(paymentTypeId);
  return {
    paymentType: paymentTypeId,
    cashIn: 0,
    cashOut: 0,
    vxUserId: user?.vxUserId ?? 0,
    posId: cashpoint?.cashpointId ?? 0,
    paymentSum: payment.saleAmount,
    invoiceNo: invoice.invoiceNo,
    additionalInfo: payment.additionalInfo ?? '',
    rowId: payment.rowId,
    invoiceRowsCount: selectInvoiceRows(state, invoice.invoiceNo).length,
    clientCardId: null,
    clientName: '',
    transferClientId: null,
    stan: payment.stan ?? '',
    card: maskPan(card ?? ''),
    cardName: payment.cardName ?? '',
    terminalTransactionId: payment.terminalTransactionId ?? '',
    paymentDevice: payment.paymentDevice ?? null,
    paymentTypeDto: { paying: paying ?? true, tip: tip || !!paymentFacts(paymentTypeId).isTip },
    // As the terminal wrote it: some find a payment again by its number and its time together.
    ...(payment.paymentTime ? { paymentTime: payment.paymentTime } : {}),
  };
}

const shiftsOf = (state: RootState, taker: Taker, payment: InvoicePayment, endsInvoice: boolean): ShiftRecord[] =>
  selectShiftsOfSale(state, taker.user?.vxUserId).map((shift) =>
    generatePaymentShiftObject(
      shift,
      payment.paymentSum,
      payment.paymentType,
      endsInvoice,
      taker.user,
      taker.cashpoint,
      isTip(payment),
    ),
  );

/**
 * Puts what a terminal has moved onto its bill: it is there when this returns. Gives whether it settles the bill, which is
 * taken as it stands here now; one that has left the till comes back for it.
 */
export const confirmTerminalPayment =
  (payment: TerminalPayment): ThunkAction<{ endInvoice: boolean }> =>
  (dispatch, getState) => {
    const state = getState();
    const { invoiceNo } = payment.invoice;
    const held = selectInvoice(state, invoiceNo);
    const invoice = held ?? payment.invoice;
    // It has ended without this payment: nothing ends it a second time.
    const isOver = !takesPayments(held);
    const taker = takerOf(state, payment.vxUserId ?? selectActiveWaiter(state)?.vxUserId);
    const record = recordOf(state, taker, { ...payment, invoice });
    // The page of a credit invoice ends it, and prints it.
    const mayEnd = invoice.invoiceMode !== CREDIT_BILL && !isTip(record);
    const endInvoice = mayEnd && canCloseInvoice(invoice, selectCashStep(state), record);
    const endsInvoice = endInvoice && !isOver && mayCloseAtOnce(state, invoiceNo);
    const what = `Invoice=${invoiceNo}, Sale Amount=${record.paymentSum}, EndInvoice=${endsInvoice}`;
    void addPosLog(`Confirm EMV payment: ${what}, RowId=${record.rowId}`);
    const shifts = shiftsOf(state, taker, record, endsInvoice);
    dispatch(confirmPayment(invoice, record, shifts, endsInvoice, endInvoice)).catch((error) => {
      void addPosErrorLog(`Invoice ${invoiceNo} was paid by card, and then: ${error}`);
    });
    return { endInvoice };
  };
