import type { terminalPayment } from '@/translations/en/terminalPayment';

type MessageName = keyof (typeof terminalPayment)['returnCodeMessage'];

/** What the terminal's codes mean; some have no entry, and no text. */
const returnCodeMessages: Readonly<Record<number, MessageName>> = {
  32769: 'xmlMessageError',
  32770: 'xmlVersionError',
  32771: 'xmlMessageParameterError',
  32772: 'communicationError',
  32773: 'xmlSyntaxError',
  32774: 'technicalError',
  32775: 'sequenceError',
  32776: 'timeoutError',
  32778: 'transactionError',
  32779: 'operationError',
  32780: 'disconnectError',
  32781: 'transactionMissingError',
  32782: 'operationCancelledManuallyError',
  32783: 'terminalCommandError',
  32784: 'idCardPinError',
  32785: 'smartcardReaderError',
  32786: 'amountError',
  32787: 'currencyError',
  32789: 'cancelledByUser',
  32790: 'cancelledByPeriodicDataExchange',
  32791: 'merchantNotFoundError',
  32792: 'resetParametersError',
  32793: 'lastFourNumbersMissingError',
  32795: 'lastFourNumbersMatchError',
};

export const messageKey = <Name extends MessageName>(name: Name) =>
  `labels.terminalPayment.returnCodeMessage.${name}` as const;

/** Why the terminal didn't do it: in its own words, else by its code. Empty when neither says anything. */
export function refusalOf(reason: string, code: number | undefined): string {
  const name = code === undefined ? undefined : returnCodeMessages[code];
  return reason.trim() || (name ? messageKey(name) : '');
}
