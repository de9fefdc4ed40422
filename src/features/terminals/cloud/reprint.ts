import type { ThunkAction } from '@/core/store/thunk';
import type { Device } from '@/features/devices/types';
import type { InvoicePayment } from '@/features/invoice/types';
import { terminalError } from '../nexo/errors';
import { repeatedReceipts } from '../nexo/reprint';
import { buildNexoTransactionStatusRequest, getMessageHeader, saleIdOf } from '../nexo/requests';
import { getRequestParamsFromDevice } from './device';
import { printInternalReceipt } from './papers';
import { askTerminal, relayText } from './proxy';

/** Both receipts of a payment again. */
export const printRepeatReceiptOfPayment =
  ({ additionalInfo }: InvoicePayment, device: Device): ThunkAction<Promise<void>> =>
  async (dispatch, getState) => {
    if (!additionalInfo) throw terminalError('PaymentMissingServiceID');
    const address = getRequestParamsFromDevice(device);
    const reference = { MessageCategory: 'Payment', SaleID: saleIdOf(getState()), ServiceID: additionalInfo } as const;
    const receipts = await repeatedReceipts(async () => {
      const header = getMessageHeader(getState(), address.poiid, 'TransactionStatus');
      const message = buildNexoTransactionStatusRequest(header, reference);
      return askTerminal(getState(), address, message).catch((error) => {
        throw new Error(relayText(error));
      });
    });
    for (const receipt of receipts) await dispatch(printInternalReceipt(receipt, device));
  };
