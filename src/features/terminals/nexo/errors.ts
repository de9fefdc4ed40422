import { hardware } from '@/translations/en/hardware';
import { i18n, translate } from '@/translations/translate';

type ErrorCode = keyof (typeof hardware)['adyenError'];

/** Why a terminal didn't do what it was asked. The message is the text to show. */
export class TerminalError extends Error {
  constructor(
    readonly code: string,
    message: string,
  ) {
    super(message);
    this.name = 'TerminalError';
  }
}

/** What the terminals, and the banks behind them, call by these names; all else comes with words of its own. */
const internalErrors = [
  'DeviceMissing',
  'InvalidDevice',
  'InvalidDeviceInfo',
  'InvalidCashpointID',
  'TransactionCancelled',
  'UnknownResponse',
  'ApiNotInitialized',
  'TransactionTimeout',
  'PaymentMissingServiceID',
  'PrintFailed',
  'TerminalBusy',
  'CANCELLED',
  'ACQUIRER_FRAUD',
  'DECLINED',
  'NOT_ENOUGH_BALANCE',
  'BLOCK_CARD',
  'CARD_EXPIRED',
  'INVALID_AMOUNT',
  'INVALID_CARD',
  'NOT_SUPPORTED',
  'ERROR',
  'INVALID_PIN',
  'PIN_TRIES_EXCEEDED',
  'ISSUER UNAVAILABLE',
  'WITHDRAWAL_AMOUNT_EXCEEDED',
  'WITHDRAWAL_COUNT_EXCEEDED',
  'NOT_SUBMITTED',
  'FRAUD_CANCELLED',
  'TRANSACTION_NOT_PERMITTED',
  'CVC_DECLINED',
  'RESTRICTED_CARD',
  'ISSUER_SUSPECTED_FRAUD',
  'ONLINE_PIN_REQUIRED',
  'SHOPPER_CANCELLED',
  'AdyenSdkNotBundled',
] as const satisfies readonly ErrorCode[];

const cardReaderErrors = [
  'AdyenSdkCardReaderNotConnected',
  'AdyenSdkCardReaderNotInitialized',
  'AdyenSdkCardReaderBluetoothPermissionMissing',
  'AdyenSdkCardReaderBluetoothDisabled',
  'AdyenSdkCardReaderOperationFailed',
] as const satisfies readonly ErrorCode[];

export const errorText = (code: ErrorCode): string => i18n.t(`labels.hardware.adyenError.${code}`);

const isCode = (code: string): code is ErrorCode => Object.hasOwn(hardware.adyenError, code);

/** The same for a name that came from elsewhere; empty when nobody here knows it. */
export const foreignErrorText = (code = ''): string => (isCode(code) ? errorText(code) : '');

const isInternalError = (code: unknown): code is (typeof internalErrors)[number] =>
  (internalErrors as readonly unknown[]).includes(code);

/** Why it failed, in the user's language; what has no name there is said in the terminal's own words. */
export const translateAdyenError = (code: unknown, fallback?: string): string =>
  isInternalError(code) ? errorText(code) : fallback || translate('labels.hardware.adyenError.UnknownResponse');

/** The same for the card readers, which have troubles of their own. */
export function translateAdyenCardReaderError(code: unknown, fallback?: string): string {
  const known = cardReaderErrors.find((each) => each === code);
  return known ? errorText(known) : translateAdyenError(code, fallback);
}

export const terminalError = (code: ErrorCode): TerminalError => new TerminalError(code, errorText(code));
