import { messageOf } from '@/core/api/errors';
import type { ThunkAction } from '@/core/store/thunk';
import type { Conversation, ReversalOrder, TerminalAnswer } from '../cardTerminal';
import { parseAdyenSDKReversalResponse } from '../nexo/answers';
import { buildNexoReversalRequest, getMessageHeader } from '../nexo/requests';
import { getRequestParamsFromDevice, merchantOf } from './device';
import { askTerminal } from './proxy';
import { failedAnswer } from './sale';

/** Gives a payment back to its card. The tip stays where it is. */
export const refundPayment =
  ({ device, payment }: ReversalOrder, { note }: Conversation): ThunkAction<Promise<TerminalAnswer>> =>
  async (_dispatch, getState) => {
    const { terminalTransactionId: transactionId, paymentTime = '', paymentSum: sum } = payment;
    if (!transactionId) return { outcome: 'refused', why: 'labels.terminalPayment.unableToReverseTransaction' };
    const compose = () => {
      const state = getState();
      const address = getRequestParamsFromDevice(device);
      merchantOf(state);
      const header = getMessageHeader(state, address.poiid, 'Reversal');
      const message = buildNexoReversalRequest(state, header, { transactionId, paymentTime, sum });
      return { address, header, message };
    };
    let ordered: ReturnType<typeof compose>;
    try {
      ordered = compose();
    } catch (error) {
      return { outcome: 'refused', why: messageOf(error) };
    }
    const { address, header, message } = ordered;
    await note({ saleId: header.SaleID, serviceId: header.ServiceID, ...address });
    try {
      const answer = await askTerminal(getState(), address, message);
      return parseAdyenSDKReversalResponse(answer?.SaleToPOIResponse?.ReversalResponse, sum);
    } catch (error) {
      return failedAnswer(error);
    }
  };
