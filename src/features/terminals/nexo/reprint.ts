import type { NexoAnswer } from './answers';
import { isOccupied, receiptOf, refusalOf } from './answers';
import { terminalError } from './errors';
import type { ReceiptLine } from './receipts';
import { wait } from './status';

const LIMIT = 60_000;
const PAUSE = 1500;

/**
 * The receipts of an earlier payment, the guest's first; `ask` asks the terminal about it. While that works on something else
 * it is asked again, for a minute. Rejects with the reason, as the cashier should read it.
 */
export async function repeatedReceipts(ask: () => Promise<NexoAnswer | null>): Promise<ReceiptLine[][]> {
  for (const end = Date.now() + LIMIT; Date.now() < end; await wait(PAUSE)) {
    const status = (await ask())?.SaleToPOIResponse?.TransactionStatusResponse;
    if (isOccupied(status?.Response)) continue;
    if (status?.Response?.Result !== 'Success')
      throw refusalOf(status?.Response, 'labels.hardware.adyenError.PrintFailed');
    const payment = status.RepeatedMessageResponse?.RepeatedResponseMessageBody?.PaymentResponse;
    return ['CustomerReceipt', 'CashierReceipt'].flatMap((copy) => {
      const receipt = receiptOf(payment?.PaymentReceipt, copy);
      return receipt?.length ? [receipt] : [];
    });
  }
  throw terminalError('TerminalBusy');
}
