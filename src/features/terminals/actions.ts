/** The one vocabulary in which terminals tell the screens of a card payment; see `payment.terminal` in the state. */

/** A terminal may have charged a card, and only the cashier can say. */
export const CONFIRM_TRANSACTION = 'CONFIRM_TRANSACTION';

export const transactionStart = (sum: number, invoiceNo: number) =>
  ({ type: 'TERMINAL_TRANSACTION_START', sum, invoiceNo }) as const;

/** The reason is a translation's key, or a text that is shown as it is. */
export const transactionFailedAction = (message: string) => ({ type: 'TERMINAL_TRANSACTION_FAILED', message }) as const;

export const transactionSuccess = (receipt = '') => ({ type: 'TERMINAL_TRANSACTION_SUCCESS', receipt }) as const;

/** A name below "labels.transaction". */
export const changeTerminalStatus = (value: string) => ({ type: 'TERMINAL_TRANSACTION_STATUS', value }) as const;

/** Without arguments nothing is asked any more. */
export const updateTransactionType = (transaction = '', transactionInfo: Readonly<Record<string, unknown>> = {}) =>
  ({ type: 'TERMINAL_TRANSACTION_TYPE', transaction, transactionInfo }) as const;
