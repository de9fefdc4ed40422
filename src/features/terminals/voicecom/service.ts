import { messageOf } from '@/core/api/errors';
import { addPosErrorLog, addPosLog } from '@/core/log/appLogger';
import { deviceService } from '@/core/platform/deviceService';
import { nativeModule } from '@/core/platform/nativeModules';
import { perStore } from '@/core/store/holder';
import { showToaster } from '@/core/toaster/toaster';
import { withTimeLimit } from '@/core/utils/timeLimit';
import { askingForMoney } from '@/features/paymentTypes/askingForMoney';
import { getPrintingLanguage } from '@/features/printing/printingLanguage';
import { translate } from '@/translations/translate';
import { paymentSoftware } from '../nativeAnswers';

/** Sums are in cents. */
export interface VoicecomSale {
  L_AMOUNT: number;
  L_AMOUNT_EXTRA: number;
  I_CURRENCY_CODE: string;
  B_ENABLE_CUSTOMER_CARD_READ: boolean;
  B_ENABLE_EST_ID_CARD_READ: boolean;
  B_GET_RECEIPT_AS_TEXT: boolean;
  S_LANGUAGE: string;
}

export interface VoicecomAnswer {
  I_RESULT_CODE?: number;
  L_AMOUNT?: number;
  L_AMOUNT_EXTRA?: number;
  L_TRANS_ID?: number;
  I_STAN?: number;
  S_CARD_PAN?: string;
  S_RECEIPT_CUSTOMER?: string;
  S_RECEIPT_MERCHANT?: string;
}

export interface VoicecomIdCard {
  B_PROCESS_SUCCESS?: boolean;
  S_FIRST_NAME?: string;
  S_SURNAME?: string;
  S_ID_CODE?: string;
  S_DOC_NUMBER?: string;
}

declare module '@/core/platform/nativeModules' {
  interface NativeModules {
    /** The payment service of the terminal that the till itself runs on. */
    VoicecomModule: {
      isPoseidronServiceUsable(): Promise<boolean>;
      startPoseidronService(options: { language: string }): Promise<boolean>;
      unbindPoseidronService(): Promise<unknown>;
      startSaleTransaction(sale: VoicecomSale): Promise<VoicecomAnswer>;
      reverseTransaction(transactionId: number, amount: number, tip: number): Promise<VoicecomAnswer>;
      cancelTransaction(): Promise<unknown>;
      printReceipt(text: string, lineWidth: number): Promise<unknown>;
      printReceiptByTransId(transactionId: number): Promise<unknown>;
      readIdCard(): Promise<VoicecomIdCard>;
      cancelCardRead(): Promise<unknown>;
      sendTransactions(): Promise<unknown>;
      callTMS(): Promise<{ B_PROCESS_SUCCESS?: boolean; S_PROCESS_MESSAGE?: string }>;
    };
  }
}

const START_LIMIT = 30_000;

const client = perStore(() => ({ isConnected: false, lastTmsCallTime: Number.NEGATIVE_INFINITY }));

export const voicecom = () => paymentSoftware('VoicecomModule');

interface ConnectionEvent {
  status: unknown;
  errorMessage?: string;
}

const MESSAGES = {
  CONNECTION_CONNECTING: ['labels.voicecom.connectingToService', 'normal'],
  CONNECTION_CONNECTED: ['labels.voicecom.connectionEstablished', 'success'],
  CONNECTION_RECONNECTING: ['labels.voicecom.reconnectingToService', 'normal'],
  CONNECTION_DISCONNECTED: ['labels.voicecom.disconnectedAndReconnect', 'warning'],
} as const;

function tellConnection({ status, errorMessage }: ConnectionEvent): void {
  const { constants } = voicecom();
  for (const [name, [text, type]] of Object.entries(MESSAGES)) {
    if (constants[name] === status) showToaster(text, { type });
  }
  const hasFailed =
    constants.CONNECTION_FAILED === status && errorMessage && !errorMessage.includes('Already connected');
  if (hasFailed)
    showToaster('labels.voicecom.connectionFailedWithError', { type: 'error', i18nOptions: { errorMessage } });
}

/** Starts the service and takes hold of it. Rejects with the reason, for the user. */
export async function initConnection(): Promise<boolean> {
  const { constants, operations, listen } = voicecom();
  const stopListening = listen(String(constants.CONNECTION_EVENT), tellConnection);
  try {
    const start = () => operations.startPoseidronService({ language: getPrintingLanguage() });
    client().isConnected = await withTimeLimit(START_LIMIT, start);
  } catch (error) {
    void addPosErrorLog(`VoicecomTerminal.initConnection error: ${messageOf(error)}`);
    if (!messageOf(error).includes('Already running')) throw new Error(translate('labels.voicecom.connectionFailed'));
    client().isConnected = true;
  } finally {
    stopListening();
  }
  return client().isConnected;
}

export const isUsable = async (): Promise<boolean> =>
  client().isConnected && (await voicecom().operations.isPoseidronServiceUsable());

const canUseService = async (): Promise<boolean> => (await isUsable()) || initConnection();

/** The running service, started where it doesn't run. Rejects with the reason, for the user. */
export async function runningService() {
  const { operations } = voicecom();
  if (!(await canUseService())) throw new Error(translate('labels.voicecom.connectionFailed'));
  return operations;
}

/** Lets go of the service. */
export async function removeConnection(): Promise<boolean> {
  try {
    await voicecom().operations.unbindPoseidronService();
    client().isConnected = false;
    return true;
  } catch {
    return false;
  }
}

const TMS_PAUSE = 12 * 60 * 60_000;

/** Has the terminal look for news of its maker, twice a day at most and never over a payment. */
export async function callTMS(): Promise<void> {
  if (!nativeModule('VoicecomModule')) return;
  const { model } = await deviceService().describe();
  const isDue = Date.now() - client().lastTmsCallTime >= TMS_PAUSE;
  if (model !== 'DX8000' || !isDue || askingForMoney().isRunning()) return;
  const service = await runningService();
  // The service takes its time to start, and a guest may be paying by now.
  if (askingForMoney().isRunning()) return;
  client().lastTmsCallTime = Date.now();
  const { B_PROCESS_SUCCESS: isDone, S_PROCESS_MESSAGE: message } = await service.callTMS();
  if (isDone) void addPosLog('VoicecomTerminal callTMS success');
  else void addPosErrorLog(`VoicecomTerminal callTMS failed: ${message}`);
}
