import { printTerminalReceipt } from '@/features/printing/operations/terminalReceipt';
import type { CardTerminal } from '../cardTerminal';
import { getIngenicoTerminal } from './device';
import { lookUpLastTransaction, reprintReceipts } from './lastTransaction';
import { createReadIDCardRequest, readCardForTransaction } from './readCard';
import { reverseTerminalTransaction } from './reversal';
import { cancelTransaction, startTerminalTransaction } from './sale';
import { sendTransactionsToBank } from './services';

/** The terminal on the shop's network that takes XML documents. */
export const ecrTerminal: CardTerminal = {
  sale: startTerminalTransaction,
  lookUp: (pending, _device, signal) => lookUpLastTransaction(pending, signal),
  cancel: (_pending, device) => async (_dispatch, getState) => {
    const terminal = device ?? getIngenicoTerminal(getState());
    if (terminal) await cancelTransaction(terminal);
  },
  reverse: reverseTerminalTransaction,
  returnsTips: true,
  print: (paper) => async (dispatch) => dispatch(printTerminalReceipt(String(paper))),
  readCard: readCardForTransaction,
  reprint: { by: 'stan', print: reprintReceipts },
  sendToBank: sendTransactionsToBank,
  readIdCard: createReadIDCardRequest,
};
