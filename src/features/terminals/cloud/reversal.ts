import type { ThunkAction } from '@/core/store/thunk';
import type { Conversation, ReversalOrder, TerminalAnswer } from '../cardTerminal';
import { refused, refusedBy } from '../cardTerminal';
import { parseAdyenSDKReversalResponse } from '../nexo/answers';
import { buildNexoReversalRequest, getMessageHeader } from '../nexo/requests';
import { getRequestParamsFromDevice, merchantOf } from './device';
import { askTerminal } from './proxy';
import { failedAnswer } from './sale';
import { unlessHeardBefore } from './status';

/** Gives a payment back to its card. The tip stays where it is. */
export const refundPayment =
  ({ device, payment, tipPayment }: ReversalOrder, { note }: Conversation): ThunkAction<Promise<TerminalAnswer>> =>
  async (dispatch, getState) => {
    const { terminalTransactionId: transactionId, paymentTime = '', paymentSum: sum } = payment;
    if (!transactionId) return refused('labels.terminalPayment.unableToReverseTransaction');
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
      return refusedBy(error);
    }
    const { address, header, message } = ordered;
    const names = { saleId: header.SaleID, serviceId: header.ServiceID, ...address };
    await note(names);
    const since = Date.now();
    try {
      const answer = await askTerminal(getState(), address, message);
      const response = answer?.SaleToPOIResponse?.ReversalResponse;
      const read = parseAdyenSDKReversalResponse(response, sum);
      if (read.outcome !== 'refused') return read;
      const order = { ...names, saleAmount: sum, reversal: { payment, tipPayment } };
      const refusal = { why: read.why, condition: response?.Response?.ErrorCondition, since };
      return await dispatch(unlessHeardBefore(order, refusal));
    } catch (error) {
      return failedAnswer(error);
    }
  };
