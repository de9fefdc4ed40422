/*
 * Takes payments from Gifto cards and gives them back. Redeeming lowers the card's balance, adds a
 * payment to the bill and stores a charge under bill and row number; reversing finds that charge
 * and undoes both. The charge is what makes repeats harmless: a payment asked for twice is
 * answered from it, and one already returned is not returned again. Bill changes from either side
 * go through setPayments, which also informs the tills while the bill is open.
 */
import type { InvoicePayment } from '@/features/invoice/types';
import type { Bill } from '../bills';
import { billHeader, isOpen, laterTime, paidAmount, WHENEVER } from '../bills';
import type { Call, Routes } from '../call';
import { Answer, integer, record, text } from '../call';

export interface GiftoCard {
  pan: string;
  cvv: string;
  balance: number;
  validTo: string;
  isExpired?: boolean;
  /** It pays less than it is asked for. */
  paysAtMost?: number;
}

/** By bill and payment: whoever asks again gets the same. */
interface GiftoCharge {
  giftoPaymentId: string;
  pan: string;
  payment: InvoicePayment;
  partialPayment: boolean;
  isReturned?: boolean;
}

declare module '../tables' {
  interface TableRows {
    giftoCards: GiftoCard;
    giftoCharges: GiftoCharge;
  }
}

/**
 * The refusal is returned as an answer with status 400, not thrown, so callers must return it.
 * Testing the balance for undefined lets a balance of 0 still reach the till.
 */
const refuse = (errorCode: string, why: string, balance?: number): Answer => {
  const messages = [{ errorCode, languageCode: 'en', text: why, ...(balance === undefined ? {} : { balance }) }];
  return new Answer({ data: null, resultMsg: why, error: { messages } }, undefined, 400);
};

/**
 * Keeps amounts at whole cents: 30 - 19.9 gives 10.100000000000001 in floating point, and this
 * makes it 10.1.
 */
const round = (sum: number): number => Math.round(sum * 100) / 100;

const masked = (pan: string): string => `${pan.slice(0, 4)} **** **** ${pan.slice(-4)}`;

/**
 * A wrong cvv and an unknown pan both give undefined, so callers answer the two alike.
 */
function cardOf({ tables, body }: Call): GiftoCard | undefined {
  const { pan, cvv } = record(body);
  const card = tables.get('giftoCards', text(pan, 'pan'));
  return card?.cvv === cvv ? card : undefined;
}

function balance(call: Call) {
  const card = cardOf(call);
  if (!card) return refuse('GIFTO_INVALID_CARD', 'No such card');
  return { maskedPan: masked(card.pan), balance: card.balance, validTo: card.validTo, isExpired: !!card.isExpired };
}

/** Every till hears how the bill stands now, also the one that asked. */
function setPayments(call: Call, bill: Bill, payments: InvoicePayment[], cancelled?: InvoicePayment): void {
  const lastUpdateTime = laterTime(new Date(call.now()).toISOString(), bill.header.lastUpdateTime);
  const header = { ...bill.header, payments, paid: paidAmount(payments), lastUpdateTime };
  // A taken back payment is noted by its row number on the bill, next to those noted earlier.
  // Without one, as when redeeming, the notes stay as they were.
  const gone = cancelled ? { [cancelled.rowId]: WHENEVER } : {};
  const cancelledPayments = { ...bill.cancelledPayments, ...gone };
  const changed = call.tables.put('bills', header.invoiceNo, { ...bill, header, cancelledPayments });
  // The change to a closed bill is stored all the same, but not announced.
  if (!isOpen(changed)) return;
  const message = { event: 'invoice' as const, action: 'Update', content: billHeader(call.tables, changed) };
  call.tell(message);
  call.tell(message, [call.cashpointId]);
}

/**
 * The payment type comes from the stored Gifto configuration, and is 0 where that has none.
 */
const giftoType = ({ tables }: Call): number => {
  const config = tables.get('fixedAnswers', 'Gifto/Config')?.data as { paymentTypeId?: number } | null | undefined;
  return config?.paymentTypeId ?? 0;
};

/** No more than a till may count on. */
function answerOf({ payment, partialPayment }: GiftoCharge) {
  const { rowId, paymentType, paymentSum, terminalTransactionId, card, paymentTypeDto } = payment;
  return { rowId, paymentType, paymentSum, terminalTransactionId, card, paymentTypeDto, partialPayment };
}

function redeem(call: Call) {
  const { tables } = call;
  const sent = record(call.body);
  const [invoiceNo, rowId, amount] = [integer(sent.invoiceNo, 'invoiceNo'), integer(sent.rowId, 'rowId'), sent.amount];
  const card = cardOf(call);
  // Looked up before the bill and the card are judged, so a repeat gets its first answer even if
  // the bill has closed or the card has been emptied since.
  const held = tables.get('giftoCharges', `${invoiceNo}-${rowId}`);
  if (held && held.pan !== sent.pan) return refuse('GIFTO_ROW_CONFLICT', 'Another card has paid');
  if (held) return answerOf(held);
  const bill = tables.get('bills', invoiceNo);
  if (!bill) return refuse('INVOICE_NOT_SYNCED', 'This bill is not here yet');
  if (!isOpen(bill)) return refuse('GIFTO_INVOICE_CLOSED', 'This bill is closed');
  if (!card) return refuse('GIFTO_INVALID_CARD', 'No such card');
  const unpaid = round(bill.header.invoiceSum - paidAmount(bill.header.payments));
  // A card may pay less than it is asked for. Asked for 50 with paysAtMost 20, it pays 20, and
  // partialPayment tells the till that the rest is still open.
  const sum = Math.min(Number(amount), card.paysAtMost ?? Number.POSITIVE_INFINITY);
  // The amount asked for is compared with what is unpaid, but the balance below with what the card
  // will really pay. With 30 unpaid, asking for 40 is refused even if the card would pay just 20.
  if (Number(amount) > unpaid) return refuse('GIFTO_AMOUNT_EXCEEDS_UNPAID', 'More than is left to pay');
  if (sum > card.balance) return refuse('GIFTO_INSUFFICIENT_BALANCE', 'Too little on the card', card.balance);
  const giftoPaymentId = `G${call.newId()}`;
  const payment = {
    invoiceNo,
    rowId,
    paymentType: giftoType(call),
    paymentSum: sum,
    paymentTime: new Date(call.now()).toISOString(),
    cashIn: 0,
    cashOut: 0,
    vxUserId: bill.header.vxUserId,
    posId: call.cashpointId,
    additionalInfo: '',
    invoiceRowsCount: bill.rows.length,
    clientCardId: null,
    clientName: '',
    card: masked(card.pan),
    cardName: 'Gifto',
    transferClientId: null,
    terminalTransactionId: giftoPaymentId,
    paymentTypeDto: { paying: true, tip: false },
  };
  tables.put('giftoCards', card.pan, { ...card, balance: round(card.balance - sum) });
  setPayments(call, bill, [...bill.header.payments, payment]);
  const partialPayment = sum < Number(amount);
  // Keeps the whole payment, as a repeat is answered from it and a reversal needs its sum, bill
  // and row.
  const charge = { giftoPaymentId, pan: card.pan, payment, partialPayment };
  return answerOf(tables.put('giftoCharges', `${invoiceNo}-${rowId}`, charge));
}

function reverse(call: Call) {
  const { tables } = call;
  const { invoiceNo, rowId, giftoPaymentId, skipDbActions } = record(call.body);
  const key = `${integer(invoiceNo, 'invoiceNo')}-${integer(rowId, 'rowId')}`;
  const charge = tables.get('giftoCharges', key);
  // The second test matters when no charge exists and no payment id was sent: both sides are then
  // undefined and count as equal.
  if (charge?.giftoPaymentId !== giftoPaymentId || !charge) {
    return refuse('GIFTO_PAYMENT_NOT_FOUND', 'There is no such payment');
  }
  // Must stand before the refund, or a repeated reversal would credit the card twice.
  if (charge.isReturned) return null;
  const card = tables.get('giftoCards', charge.pan);
  if (card) {
    tables.put('giftoCards', card.pan, { ...card, balance: round(card.balance + charge.payment.paymentSum) });
  }
  tables.put('giftoCharges', key, { ...charge, isReturned: true });
  const bill = tables.get('bills', charge.payment.invoiceNo);
  // With skipDbActions the card still gets its money back, but the payment stays on the bill.
  if (bill && !skipDbActions) {
    const left = bill.header.payments.filter((payment) => payment.rowId !== charge.payment.rowId);
    setPayments(call, bill, left, charge.payment);
  }
  return null;
}

export const giftoRoutes: Routes = {
  'POST Gifto/CheckBalance': balance,
  'POST Gifto/Payment': redeem,
  'POST Gifto/Reversal': reverse,
};
