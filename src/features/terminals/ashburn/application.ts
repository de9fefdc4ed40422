/*
 * Talks to the payment application on an Ashburn terminal. Every question goes through
 * `askAshburn`, which puts them in a line per store, logs a failure and turns it into an
 * `AshburnError` with a translated message and the original code. Callers judge by the code and
 * show the message. Setting and reading the application mode are built on the same path.
 */
import { messageOf } from '@/core/api/errors';
import { envConfig } from '@/core/constants/environment';
import { addPosErrorLog, addPosLog } from '@/core/log/appLogger';
import { nativeModule } from '@/core/platform/nativeModules';
import { perStore } from '@/core/store/holder';
import { showToaster } from '@/core/toaster/toaster';
import { withTimeLimit } from '@/core/utils/timeLimit';
import { askingForMoney } from '@/features/paymentTypes/askingForMoney';
import type { PlainTranslationKey } from '@/translations/key';
import { translate } from '@/translations/translate';
import { LONGEST_ON_DEVICE, paymentSoftware } from '../nativeAnswers';
import { codeOf } from '../sdk/AdyenSDKBase';

/** It takes its orders from the till, or works by itself. */
export type ApplicationMode = 'ECR' | 'STANDALONE';

/**
 * Each field may be absent, so readers need a fallback for all of them.
 */
export interface AshburnSale {
  state?: string;
  actionCode?: string;
  operationId?: string | number | null;
  STAN?: string;
  cardPAN?: string;
  cardName?: string;
  receiptText?: string;
}

interface Translink {
  setApplicationMode(key: string, mode: ApplicationMode): Promise<unknown>;
  openSaleActivity(cents: number, currencyCode: string, documentNr: string): Promise<AshburnSale | null>;
  openCloseDocActivity(documentNr: string, operationId: string | null): Promise<unknown>;
  openCloseDayActivity(userId: string, userName: string): Promise<unknown>;
  openPrintTotalsActivity(userId: string, userName: string): Promise<unknown>;
  openVoidActivity(operationId: string): Promise<AshburnSale | null>;
  openPrintTextActivity(text: string): Promise<unknown>;
  openPrintReceiptCopyActivity(operationId: string): Promise<unknown>;
  openGetDeviceInfoActivity(): Promise<{ applicationMode?: ApplicationMode }>;
  isReadyForPaymentActivity(): Promise<boolean>;
}

declare module '@/core/platform/nativeModules' {
  interface NativeModules {
    /** The payment application beside the till on an Ashburn terminal. */
    TranslinkModule: Translink;
  }
}

/**
 * These codes do more than choose a text: `payment.ts` takes a code found here as a refusal, apart
 * from the few it lists as saying nothing. Adding a code can therefore turn an unknown outcome
 * into a refused one.
 */
export const AshburnErrorMessages: ReadonlyMap<string, PlainTranslationKey> = new Map([
  ['TIMEOUT', 'labels.hardware.ashburn.timeoutError'],
  ['INTERNAL_ERROR', 'labels.hardware.ashburn.internalError'],
  ['UNEXP_ERROR', 'labels.hardware.ashburn.unexpectedError'],
  ['INITIALIZATION_FAILURE', 'labels.hardware.ashburn.internalError'],
  ['DAY_CLOSE_FAIL', 'labels.hardware.ashburn.dayCloseFail'],
  ['INVALID_DOCUMENT_NR', 'labels.hardware.ashburn.invalidDocumentNr'],
  ['INVALID_AMOUNT', 'labels.hardware.ashburn.invalidAmount'],
  ['TRANSACTION_INTERRUPTED', 'labels.terminalPayment.returnCodeMessage.transactionCancelled'],
  ['TRANSACTION_CANCELED', 'labels.terminalPayment.returnCodeMessage.transactionCancelled'],
  ['DAY_NOT_CLOSED', 'labels.hardware.ashburn.dayNotClosed'],
]);

/** Some failures have their reason in the place of the message. */
export function translateError(code: string, message: string): string {
  // The message is tried before the code: INTERNAL_ERROR with the message DAY_NOT_CLOSED gives the
  // text for the day that was not closed. If neither is known, the message is returned as it came.
  const key = AshburnErrorMessages.get(message) ?? AshburnErrorMessages.get(code);
  if (!key) return message;
  // Only an internal error keeps its free text, behind the translation: "Ashburn is not ready for
  // payment" follows the general words. A TIMEOUT shows its translation alone.
  const isExplained = code === 'INTERNAL_ERROR' && message && !AshburnErrorMessages.has(message);
  return isExplained ? `${translate(key)}: ${message}` : translate(key);
}

/** What went wrong, in the user's language, with the application's own code. */
export class AshburnError extends Error {
  override readonly name = 'AshburnError';
  constructor(
    readonly code: string,
    message: string,
  ) {
    super(translateError(code, message));
  }
}

/**
 * Holds the end of the line, which the next question waits for; it starts out resolved so that the
 * first one can go at once.
 */
const line = perStore((): { last: Promise<unknown> } => ({ last: Promise.resolve() }));

/** Each question opens the payment application over the till, papers included: one at a time. */
export function askAshburn<T>(what: string, question: (application: Translink) => Promise<T>): Promise<T> {
  const { operations } = paymentSoftware('TranslinkModule');
  const answer = line().last.then(() => question(operations));
  // The line must not reject, or one failed question would block all that follow. The time limit
  // frees it from a question that is never answered; the caller's own `answer` is not cut short by
  // it.
  line().last = withTimeLimit(LONGEST_ON_DEVICE, () => answer).catch(() => {});
  return answer.catch((error) => {
    void addPosErrorLog(`Error in ${what} ${codeOf(error)}: ${messageOf(error)}`);
    throw new AshburnError(codeOf(error), messageOf(error));
  });
}

/**
 * The text is already in the user's language, hence no second translation.
 */
const tellFailure = (text: string): void =>
  void showToaster(text, { type: 'error', duration: 6000, disableTranslate: true });

/** Hands the terminal over to the till, or back. The user hears how it went. */
export async function setApplicationMode(mode: ApplicationMode): Promise<boolean> {
  if (!nativeModule('TranslinkModule')) return false;
  const { ASHBURN_MODE_KEY: key } = envConfig;
  try {
    // Thrown inside the `try` so that a missing key is logged and shown like any other failure.
    if (!key) throw new Error(translate('labels.hardware.terminalNotAvailable'));
    await askAshburn('application mode', (application) => application.setApplicationMode(key, mode));
    void addPosLog(`Application mode set to: ${mode}`);
    showToaster('labels.hardware.ashburn.setApplicationModeSuccess', { type: 'success' });
    return true;
  } catch (error) {
    const unsent = codeOf(error) === 'DAY_NOT_CLOSED' ? 'Transactions might be unsent' : '';
    void addPosErrorLog(`Failed to set application mode to ${mode}: ${messageOf(error)}. ${unsent}`);
    tellFailure(messageOf(error));
    return false;
  }
}

/** Whenever the settings were renewed; never over a payment. */
export const setTerminalToEcrMode = async (): Promise<unknown> =>
  askingForMoney().isRunning() ? undefined : setApplicationMode('ECR');

/**
 * An answer that names no mode counts as ECR, while a failed question rejects.
 */
export async function getApplicationMode(): Promise<ApplicationMode> {
  const info = await askAshburn('getDeviceInfo', (application) => application.openGetDeviceInfoActivity());
  return info.applicationMode ?? 'ECR';
}
