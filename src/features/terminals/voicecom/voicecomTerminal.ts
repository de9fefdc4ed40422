import { TERMINAL_ERROR } from '@/core/constants/codes';
import { addPosErrorLog, addPosLog } from '@/core/log/appLogger';
import { setting } from '@/features/config/settings';
import type { CardTerminal } from '../cardTerminal';
import { clientOfNativeCard } from '../ecr/idCard';
import { printPaperOfVoicecom } from './papers';
import { reverseByVoicecom, sellByVoicecom } from './payment';
import { runningService, voicecom } from './service';

async function readIdCard(stopped: AbortSignal) {
  const service = await runningService();
  if (stopped.aborted) throw new Error(TERMINAL_ERROR.cancel);
  stopped.addEventListener('abort', () => {
    service.cancelCardRead().catch((error) => addPosLog(`VoicecomTerminal cancelCardRead - Error: ${error}`));
  });
  const card = await service.readIdCard().catch((error) => {
    throw stopped.aborted ? new Error(TERMINAL_ERROR.cancel) : error;
  });
  // The answer itself is the guest's own.
  void addPosLog(`VoicecomTerminal readIdCard - Result: ${card.B_PROCESS_SUCCESS ? 'Success' : 'Failed'}`);
  if (!card.B_PROCESS_SUCCESS) throw new Error('ID Card reading failed!');
  const { S_FIRST_NAME: firstName = '', S_SURNAME: lastName = '', S_ID_CODE = '', S_DOC_NUMBER = '' } = card;
  return clientOfNativeCard({ firstName, lastName, identificationCode: S_ID_CODE, card: S_DOC_NUMBER });
}

/** The terminal that the till itself runs on: a payment service beside it charges the cards. */
export const voicecomTerminal: CardTerminal = {
  sale: sellByVoicecom,
  cancel: () => async () => {
    await voicecom().operations.cancelTransaction();
  },
  reverse: reverseByVoicecom,
  returnsTips: true,
  print: (paper, _device, copy) => printPaperOfVoicecom(paper, copy),
  asksTip: (state) => setting(state, 'enableEmvTip'),
  reprint: {
    by: 'terminalTransactionId',
    print: (payment) => async () => {
      const id = Number.parseInt(payment.terminalTransactionId ?? '', 10);
      await (await runningService()).printReceiptByTransId(id);
    },
  },
  sendToBank: () => async () => {
    await (await runningService()).sendTransactions().catch((error) => {
      void addPosErrorLog(`VoicecomTerminal sendTransactions error: ${error}`);
      throw error;
    });
  },
  readIdCard: (_device, stopped) => () => readIdCard(stopped),
};
