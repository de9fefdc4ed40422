import type { CardTerminal } from '../cardTerminal';
import type { ReceiptLine } from '../nexo/receipts';
import { readIdCard } from './idCard';
import { printInternalReceipt } from './papers';
import { printRepeatReceiptOfPayment } from './reprint';
import { refundPayment } from './reversal';
import { makePayment } from './sale';
import { cancelTransaction, queryPendingPaymentStatus } from './status';

/** A terminal that hangs on its maker's cloud: the back office passes on what it is told. */
export const cloudTerminal: CardTerminal = {
  sale: makePayment,
  lookUp: (pending, _device, signal) => queryPendingPaymentStatus(pending, signal),
  cancel: cancelTransaction,
  reverse: refundPayment,
  print: (paper, device) => printInternalReceipt(paper as ReceiptLine[], device),
  reprint: { by: 'additionalInfo', print: printRepeatReceiptOfPayment },
  readIdCard,
};
