import type { CardTerminal } from '../cardTerminal';
import { printPayntReceipt, printTransactionsReport } from './papers';
import {
  cancelPendingPayntPaxLocalLinkRequest,
  lookUpPayntPayment,
  reversePayntPaxLocalLinkPayment,
  startPayntPaxLocalLinkPayment,
} from './payment';
import type { PayntReceipt } from './receipts';

/** A terminal that is spoken to over HTTPS on the shop's own network, once it was paired with the till. */
export const localLinkTerminal: CardTerminal = {
  sale: startPayntPaxLocalLinkPayment,
  lookUp: lookUpPayntPayment,
  mayLookUp: ({ uti }) => !!uti,
  cancel: (_pending, device) => cancelPendingPayntPaxLocalLinkRequest(device),
  reverse: reversePayntPaxLocalLinkPayment,
  print: (paper, device) => printPayntReceipt(paper as PayntReceipt, device),
  printReport: printTransactionsReport,
};
