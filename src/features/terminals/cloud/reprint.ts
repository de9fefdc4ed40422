import type { ThunkAction } from '@/core/store/thunk';
import type { Device } from '@/features/devices/types';
import type { InvoicePayment } from '@/features/invoice/types';
import type { TransactionStatusResponse } from '../nexo/answers';
import { receiptOf, refusalOf } from '../nexo/answers';
import { terminalError } from '../nexo/errors';
import type { MessageReference } from '../nexo/requests';
import { buildNexoTransactionStatusRequest, getMessageHeader, saleIdOf } from '../nexo/requests';
import { wait } from '../nexo/status';
import { getRequestParamsFromDevice } from './device';
import { printInternalReceipt } from './papers';
import { askTerminal, relayText } from './proxy';

const LIMIT = 60_000;
const PAUSE = 1500;
const AT_WORK: readonly (string | undefined)[] = ['InProgress', 'Busy'];

/** Asks while the terminal works on something else, for a minute. */
const receiptsOf =
  (device: Device, reference: MessageReference): ThunkAction<Promise<TransactionStatusResponse | undefined>> =>
  async (_dispatch, getState) => {
    const address = getRequestParamsFromDevice(device);
    for (const end = Date.now() + LIMIT; Date.now() < end; await wait(PAUSE)) {
      const header = getMessageHeader(getState(), address.poiid, 'TransactionStatus');
      const answer = await askTerminal(getState(), address, buildNexoTransactionStatusRequest(header, reference)).catch(
        (error) => {
          throw new Error(relayText(error));
        },
      );
      const status = answer?.SaleToPOIResponse?.TransactionStatusResponse;
      if (!AT_WORK.includes(status?.Response?.ErrorCondition)) return status;
    }
    throw terminalError('TerminalBusy');
  };

/** Both receipts of a payment again. */
export const printRepeatReceiptOfPayment =
  ({ additionalInfo }: InvoicePayment, device: Device): ThunkAction<Promise<void>> =>
  async (dispatch, getState) => {
    if (!additionalInfo) throw terminalError('PaymentMissingServiceID');
    const reference = { MessageCategory: 'Payment', SaleID: saleIdOf(getState()), ServiceID: additionalInfo } as const;
    const status = await dispatch(receiptsOf(device, reference));
    if (status?.Response?.Result !== 'Success') {
      throw refusalOf(status?.Response, 'labels.hardware.adyenError.PrintFailed');
    }
    const payment = status.RepeatedMessageResponse?.RepeatedResponseMessageBody?.PaymentResponse;
    for (const copy of ['CustomerReceipt', 'CashierReceipt']) {
      await dispatch(printInternalReceipt(receiptOf(payment?.PaymentReceipt, copy), device));
    }
  };
