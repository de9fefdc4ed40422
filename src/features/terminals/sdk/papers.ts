import type { ThunkAction } from '@/core/store/thunk';
import type { InvoicePayment } from '@/features/invoice/types';
import type { NexoAnswer } from '../nexo/answers';
import { terminalError } from '../nexo/errors';
import type { ReceiptLine } from '../nexo/receipts';
import { convertAdyenReceiptToEscPos } from '../nexo/receipts';
import { repeatedReceipts } from '../nexo/reprint';
import type { MessageReference } from '../nexo/requests';
import { saleIdOf } from '../nexo/requests';
import { printPaperOf } from '../papers';

/** These devices have no printer of their own. Rejects where the shop has none either. */
export const printOnReceiptPrinter = (receipt: readonly ReceiptLine[]): ThunkAction<Promise<void>> =>
  printPaperOf({
    isOwn: () => false,
    layout: () => convertAdyenReceiptToEscPos(receipt),
    async printThere() {
      throw terminalError('PrintFailed');
    },
  });

/** Both receipts of a payment again; `ask` asks the maker's software about it. */
export const executeAdyenSDKRepeatReceipt =
  (
    { additionalInfo }: InvoicePayment,
    ask: (reference: MessageReference) => Promise<NexoAnswer | null>,
  ): ThunkAction<Promise<void>> =>
  async (dispatch, getState) => {
    if (!additionalInfo) throw terminalError('PaymentMissingServiceID');
    const SaleID = saleIdOf(getState());
    const reference = { MessageCategory: 'Payment', SaleID, ServiceID: additionalInfo } as const;
    const receipts = await repeatedReceipts(() => ask(reference));
    if (receipts.length === 0) throw terminalError('PrintFailed');
    for (const receipt of receipts) await dispatch(printOnReceiptPrinter(receipt));
  };
