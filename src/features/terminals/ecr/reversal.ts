/*
 * Gives a card payment and its tip back through the terminal, in two steps. First the terminal is
 * asked about the payment, and a failure there is a plain refusal because no money was to move
 * yet. Then the status channel is opened and the reversal sent for both sums together. From there
 * on a failure may leave the outcome unknown, and the connection is let go whatever happens.
 */
import { addPosLog } from '@/core/log/appLogger';
import type { RootState } from '@/core/store/state';
import type { ThunkAction } from '@/core/store/thunk';
import { roundMoney } from '@/core/utils/numbers';
import { ingenicoPrintAllowed, terminalPrintAvailable } from '@/features/printing/rules/printerChoice';
import type { Conversation, ReversalOrder, TerminalAnswer } from '../cardTerminal';
import { refused, unknown } from '../cardTerminal';
import type { TerminalDocument } from './document';
import { askAbout } from './lastTransaction';
import { endTerminalConnection, once } from './link';
import { reverseRequest } from './requests';
import { messageKey, refusalOf } from './returnCodes';
import { failedAnswer, readableError } from './sale';
import { connectToPos } from './statusChannel';

/** The terminal gives the shop its copy by itself. */
const hasPrinted = (state: RootState): boolean => terminalPrintAvailable(state) && ingenicoPrintAllowed(state);

/**
 * Stricter than a sale, which accepts codes up to 99: here only 0 approves. A missing or negative
 * code says nothing about the money, so the outcome is unknown rather than refused.
 */
function read(state: RootState, answer: TerminalDocument, { payment, tipPayment }: ReversalOrder): TerminalAnswer {
  const code = answer.number('ReturnCode');
  if (code === undefined || code < 0) return unknown(`Return code ${code}`);
  if (code > 0) {
    return refused(refusalOf(answer.text('Reason'), code) || messageKey('transactionError'));
  }
  const tipAmount = tipPayment?.paymentSum ?? 0;
  const amount = answer.number('Amount');
  // The terminal's amount is in cents and its sign is ignored. For a payment of 20 with a tip of
  // 3, an Amount of -2300 gives 23 in all and 20 for the sale. The tip is taken from the order,
  // and without an Amount the sum asked for stands.
  const whole = amount === undefined ? payment.paymentSum + tipAmount : Math.abs(amount) / 100;
  return {
    outcome: 'approved',
    money: {
      saleAmount: roundMoney(whole - tipAmount),
      tipAmount,
      stan: answer.text('Stan'),
      card: answer.text('Pan'),
    },
    ...(hasPrinted(state) ? {} : { merchantPaper: answer.text('MerchReceipt') }),
    customerPaper: answer.text('CustReceipt'),
  };
}

const byStripeOrChip = ['1', '3'];

/** Gives a payment back, in one go with its tip. */
export const reverseTerminalTransaction =
  (order: ReversalOrder, { tell }: Conversation): ThunkAction<Promise<TerminalAnswer>> =>
  async (dispatch, getState) => {
    const { device, payment, tipPayment } = order;
    const stan = payment.stan ?? '';
    if (!device.ip) return refused(messageKey('communicationError'));
    try {
      const known = await dispatch(askAbout(payment));
      // Decides only on the log line; the reversal runs the same way for other cards.
      if (byStripeOrChip.includes(known.text('CardAction'))) {
        void addPosLog(`Reversal of magnetic card payment with stan ${stan}`);
      }
    } catch (error) {
      // Nothing was asked to move yet.
      return refused(readableError(error).message);
    }
    dispatch(connectToPos(device, tell));
    const sum = roundMoney(payment.paymentSum + (tipPayment?.paymentSum ?? 0));
    try {
      const request = reverseRequest(getState(), stan, sum);
      return read(getState(), await once(device, { request }), order);
    } catch (error) {
      // A busy terminal, a connection that was not established and an accepted cancel count as
      // refused. Anything else, a timeout for instance, is unknown: the money may already have
      // gone back.
      return failedAnswer(error);
    } finally {
      await endTerminalConnection();
    }
  };
