import { AxiosError } from 'axios';
import { apiError } from '@/core/api/errors';
import { moneyText } from '@/core/utils/money';
import { en } from '@/translations/en';
import { i18n, translate } from '@/translations/translate';

export interface GiftoError {
  errorCode: string;
  /** What the back office says. */
  text?: string;
  /** What the card holds, where it isn't enough. */
  balance?: number;
}

/** No answer came, or one that says nothing. */
export const GIFTO_UNANSWERED = 'GIFTO_UNANSWERED';
/** The request never left. */
export const GIFTO_NOT_SENT = 'GIFTO_NOT_SENT';
export const GIFTO_IN_PROGRESS = 'GIFTO_IN_PROGRESS';
export const GIFTO_PAYMENT_NOT_FOUND = 'GIFTO_PAYMENT_NOT_FOUND';

interface Message {
  errorCode?: string;
  text?: string;
  balance?: number;
}

/** What a failed request means. */
export function getGiftoError(error: unknown): GiftoError {
  const failure = apiError(error);
  // Something on the way may have answered in the back office's place, and says nothing of what that has done.
  const wasSent =
    !!failure && (!!failure.response || !!failure.request || failure.code === AxiosError.ERR_BAD_RESPONSE);
  if (!wasSent) return { errorCode: GIFTO_NOT_SENT };
  const told = failure.response?.data?.error as { messages?: Message[]; balance?: number } | undefined;
  const { errorCode, text, balance = told?.balance } = told?.messages?.[0] ?? {};
  return errorCode ? { errorCode, text, balance } : { errorCode: GIFTO_UNANSWERED };
}

/** With these the card certainly wasn't charged. */
const REFUSED_CHARGE = new Set([
  GIFTO_NOT_SENT,
  'GIFTO_INVALID_CARD',
  'GIFTO_INSUFFICIENT_BALANCE',
  'GIFTO_NOT_AUTHORIZED',
  'GIFTO_NOT_CONFIGURED',
  'GIFTO_MODULE_INACTIVE',
  'GIFTO_AMOUNT_EXCEEDS_UNPAID',
  'GIFTO_INVOICE_CLOSED',
  'GIFTO_REJECTED',
  'INVOICE_NOT_SYNCED',
]);

/** With these certainly nothing went back. */
const REFUSED_REVERSAL = new Set([
  GIFTO_NOT_SENT,
  'GIFTO_NOT_AUTHORIZED',
  'GIFTO_NOT_CONFIGURED',
  'GIFTO_MODULE_INACTIVE',
  'GIFTO_REJECTED',
]);

const UNKNOWN_OUTCOME = new Set([GIFTO_UNANSWERED, 'GIFTO_RESULT_UNKNOWN']);

export const isDefinitiveGiftoRefusal = (code: string): boolean => REFUSED_CHARGE.has(code);
export const isGiftoReversalRefused = (code: string): boolean => REFUSED_REVERSAL.has(code);
export const isUnknownGiftoOutcome = (code: string): boolean => UNKNOWN_OUTCOME.has(code);

const { generic, ...KNOWN } = en.labels.gifto.errors;

function messageCode(code: string, isPayment: boolean): string {
  // Only a charge can have gone through without anybody knowing.
  if (code === GIFTO_UNANSWERED) return isPayment ? 'GIFTO_RESULT_UNKNOWN' : 'GIFTO_UNAVAILABLE';
  return code === GIFTO_NOT_SENT ? 'GIFTO_UNAVAILABLE' : code;
}

/** What the cashier reads. `isPayment`: a card was to be charged; else its balance was read, or money was to go back. */
export function giftoErrorText({ errorCode, text, balance }: GiftoError, isPayment: boolean): string {
  const code = messageCode(errorCode, isPayment);
  if (!Object.hasOwn(KNOWN, code)) return text || translate('labels.gifto.errors.generic');
  const values = { balance: balance === undefined ? '-' : moneyText(balance), text: text ?? '' };
  return i18n.t(`labels.gifto.errors.${code}`, values);
}
