import { messageOf, wasRefused } from '@/core/api/errors';
import { addPosErrorLog } from '@/core/log/appLogger';
import type { RootState } from '@/core/store/state';
import type { ThunkAction } from '@/core/store/thunk';
import { sleep } from '@/core/utils/time';
import type { Device } from '@/features/devices/types';
import type { Conversation, SaleOrder, TerminalAnswer } from '../cardTerminal';
import { mayTip, refused, unknown } from '../cardTerminal';
import type { PaymentResponse } from '../nexo/answers';
import { isOccupied, parsePaymentOutcome, receiptOf } from '../nexo/answers';
import { TerminalError } from '../nexo/errors';
import type { NexoRequest } from '../nexo/requests';
import { buildNexoPaymentRequest, getMessageHeader } from '../nexo/requests';
import type { CloudAddress } from './device';
import { getRequestParamsFromDevice, merchantOf } from './device';
import { printInternalReceipt } from './papers';
import { askTerminal, relayText } from './proxy';
import { unlessHeardBefore } from './status';

/** A guest may look for the right card for a while. */
const ADYEN_PAYMENT_TIMEOUT = 150_000;
/** After a cancel the terminal still has to say what became of the payment. */
const LAST_WORD_WITHIN = 10_000;
const NEXT_COPY_AFTER = 1000;

/** With these the terminal has never heard of it. After all else it may have charged the card. */
const NEVER_ARRIVED: readonly string[] = ['TerminalOffline', 'UnknownPOIIDSent'];

export function failedAnswer(error: unknown): TerminalAnswer {
  const isRefused = error instanceof TerminalError ? NEVER_ARRIVED.includes(error.code) : wasRefused(error);
  return isRefused
    ? refused(relayText(error))
    : unknown(`${messageOf(error)} (${error instanceof TerminalError ? error.code : 'relay'})`);
}

/** The guest gets the paper of a refusal, whatever the shop does with the others. */
const printRefusal =
  ({ PaymentReceipt }: PaymentResponse, device: Device): ThunkAction<Promise<void>> =>
  async (dispatch) => {
    await dispatch(printInternalReceipt(receiptOf(PaymentReceipt, 'CashierReceipt'), device));
    await sleep(NEXT_COPY_AFTER);
    await dispatch(printInternalReceipt(receiptOf(PaymentReceipt, 'CustomerReceipt'), device));
  };

interface Ordered {
  address: CloudAddress;
  message: NexoRequest;
  transactionId: string;
}

/** Throws while this till can't ask that terminal for money. */
function compose(state: RootState, order: SaleOrder): Ordered {
  const { device, invoiceNo, sum, currency } = order;
  const address = getRequestParamsFromDevice(device);
  merchantOf(state);
  const transactionId = `${invoiceNo}-${Date.now()}`;
  const message = buildNexoPaymentRequest(getMessageHeader(state, address.poiid, 'Payment'), {
    transactionId,
    amounts: { currency, total: sum },
    language: 'et',
    asksTip: mayTip(state, order),
  });
  return { address, message, transactionId };
}

/** Never rejects: what became of the payment is in the answer. */
const charge =
  ({ address, message }: Ordered, { device, sum: asked }: SaleOrder): ThunkAction<Promise<TerminalAnswer>> =>
  async (dispatch, getState) => {
    const since = Date.now();
    try {
      const answer = await askTerminal(getState(), address, message, { timeout: ADYEN_PAYMENT_TIMEOUT });
      const response = answer?.SaleToPOIResponse?.PaymentResponse;
      const { SaleID: saleId, ServiceID: serviceId } = message.SaleToPOIRequest.MessageHeader;
      const read = parsePaymentOutcome({ response, serviceId, asked });
      if (read.outcome === 'refused' && isOccupied(response?.Response)) {
        const refusal = { why: read.why, condition: response?.Response?.ErrorCondition, since };
        return await dispatch(unlessHeardBefore({ saleId, serviceId, saleAmount: asked, ...address }, refusal));
      }
      if (read.outcome === 'refused' && response?.PaymentReceipt) {
        dispatch(printRefusal(response, device)).catch((error) => {
          void addPosErrorLog(`The receipt of a refused card payment: ${messageOf(error)}`);
        });
      }
      return read;
    } catch (error) {
      return failedAnswer(error);
    }
  };

/** Charges a card on the terminal. */
export const makePayment =
  (order: SaleOrder, { tell, note, stopped }: Conversation): ThunkAction<Promise<TerminalAnswer>> =>
  async (dispatch, getState) => {
    if (!getState().offline.online) return refused('labels.terminalPayment.unableToStartOfflinePayment');
    let ordered: Ordered;
    try {
      ordered = compose(getState(), order);
    } catch (error) {
      return refused(messageOf(error));
    }
    const { SaleID: saleId, ServiceID: serviceId } = ordered.message.SaleToPOIRequest.MessageHeader;
    await note({ saleId, serviceId, ...ordered.address, transactionId: ordered.transactionId });
    tell('labels.transaction.continuePaymentInTerminal');
    const answer = dispatch(charge(ordered, order));
    const isCancelled = new Promise<TerminalAnswer>((resolve) => {
      const giveUp = () => resolve({ outcome: 'unknown', why: 'Cancelled without an answer', later: answer });
      stopped.addEventListener('abort', () => void setTimeout(giveUp, LAST_WORD_WITHIN));
    });
    return Promise.race([answer, isCancelled]);
  };
