import { messageOf } from '@/core/api/errors';
import { addPosErrorLog, addPosLog } from '@/core/log/appLogger';
import type { ThunkAction } from '@/core/store/thunk';
import { toCents } from '@/core/utils/numbers';
import { getPrintingLanguage } from '@/features/printing/printingLanguage';
import { selectActiveWaiter } from '@/features/waiter/selectors';
import { answerWithin } from '../answerWithin';
import type { Conversation, MovedMoney, ReversalOrder, SaleOrder, TerminalAnswer } from '../cardTerminal';
import { refused, refusedBy, unknown } from '../cardTerminal';
import { failedWith, LONGEST_ON_DEVICE } from '../nativeAnswers';
import { codeOf } from '../sdk/AdyenSDKBase';
import type { VoicecomAnswer } from './service';
import { runningService, voicecom } from './service';

const CANCELLED = 'labels.terminalPayment.returnCodeMessage.transactionCancelled';
/** From here on the service's codes are refusals. */
const FIRST_REFUSAL = 90;

/** How far the terminal is. Beyond the third step nobody can stop it. */
interface Progress {
  eventId: number;
  customerMessage?: string;
}
const LAST_STOP = 3;
const SUCCESS = 21;
/** Some are the service's own business. */
const INTERNAL = /TransactionEvent \[ \d+ \]/;

function showProgress(tell: Conversation['tell']): (progress: Progress) => void {
  let shown = '';
  return ({ eventId, customerMessage = '' }) => {
    if (INTERNAL.test(customerMessage)) return;
    // A step without words of its own may still be one that nobody can stop.
    shown = eventId === SUCCESS ? 'labels.transaction.success' : customerMessage || shown;
    tell(shown, eventId <= LAST_STOP);
  };
}

function judge(answer: VoicecomAnswer, { saleAmount, tipAmount }: MovedMoney): TerminalAnswer {
  const code = answer.I_RESULT_CODE;
  void addPosLog(`VoicecomTerminal answered ${code} for transaction ${answer.L_TRANS_ID}`);
  if (code === undefined || !(code >= 0)) return unknown(`The service answered ${code}`);
  if (code >= FIRST_REFUSAL) return failedWith(code);
  return {
    outcome: 'approved',
    money: {
      saleAmount,
      tipAmount,
      stan: String(answer.I_STAN ?? ''),
      card: answer.S_CARD_PAN ?? '',
      terminalTransactionId: String(answer.L_TRANS_ID ?? ''),
    },
    merchantPaper: answer.S_RECEIPT_MERCHANT,
    customerPaper: answer.S_RECEIPT_CUSTOMER,
  };
}

type Service = Awaited<ReturnType<typeof runningService>>;

/** Asks the service to move money. Never rejects: what became of it is in the answer. */
async function ask(
  order: (service: Service) => Promise<VoicecomAnswer>,
  money: MovedMoney,
  { tell }: Conversation,
): Promise<TerminalAnswer> {
  let service: Service;
  try {
    service = await runningService();
  } catch (error) {
    return refusedBy(error);
  }
  const { constants, listen } = voicecom();
  const stopListening = listen(String(constants.TRANSACTION_EVENT), showProgress(tell));
  const heard = order(service)
    .then(
      (answer) => judge(answer, money),
      (error) => {
        void addPosErrorLog(`VoicecomTerminal error: ${codeOf(error)} ${messageOf(error)}`);
        return codeOf(error) === 'CANCEL_TRANSACTION' ? refused(CANCELLED) : unknown(messageOf(error));
      },
    )
    .finally(stopListening);
  return answerWithin(LONGEST_ON_DEVICE, heard);
}

/** Charges a card on the terminal that the till itself runs on. */
export const sellByVoicecom =
  ({ sum, tip, currency }: SaleOrder, conversation: Conversation): ThunkAction<Promise<TerminalAnswer>> =>
  async (_dispatch, getState) => {
    const sale = {
      L_AMOUNT: toCents(sum),
      L_AMOUNT_EXTRA: toCents(tip),
      I_CURRENCY_CODE: currency,
      B_ENABLE_CUSTOMER_CARD_READ: false,
      B_ENABLE_EST_ID_CARD_READ: false,
      B_GET_RECEIPT_AS_TEXT: true,
      S_LANGUAGE: selectActiveWaiter(getState())?.languageCode || getPrintingLanguage(),
    };
    void addPosLog(`VoicecomTerminal.startSaleTransaction payload: ${JSON.stringify(sale)}`);
    const money = { saleAmount: sum, tipAmount: tip };
    return ask((service) => service.startSaleTransaction(sale), money, conversation);
  };

/** Gives a payment back with its tip. */
export const reverseByVoicecom =
  ({ payment, tipPayment }: ReversalOrder, conversation: Conversation): ThunkAction<Promise<TerminalAnswer>> =>
  async () => {
    const id = Number.parseInt(payment.terminalTransactionId ?? '', 10);
    if (Number.isNaN(id)) return refused('labels.terminalPayment.unableToReverseTransaction');
    const { paymentSum: saleAmount } = payment;
    const tipAmount = tipPayment?.paymentSum ?? 0;
    return ask(
      (service) => service.reverseTransaction(id, toCents(saleAmount), toCents(tipAmount)),
      { saleAmount, tipAmount },
      conversation,
    );
  };
