import type { PaymentRootState, PaymentState, TerminalState } from '../types';

/** No payment is under way. */
export const atRest = {
  active: false,
  activeInvoiceId: null,
  completed: true,
  error: null,
  transactionId: '',
} satisfies Partial<PaymentRootState>;

export const idleTerminal: Omit<TerminalState, 'receipt' | 'sum'> = {
  status: '',
  pinLength: 0,
  transactionInfo: {},
  transactionType: '',
};

/**
 * A till that died with the payment open isn't paying when it comes back. Which sale a terminal may still have open is
 * kept: somebody has to end it there.
 */
export function afterRestart({ root, terminal, ...others }: Partial<PaymentState>): Partial<PaymentState> {
  const { activeInvoiceId: _, transactionId: __, ...ended } = atRest;
  return {
    ...others,
    ...(root && { root: { ...root, ...ended, paymentType: null, roomChargePending: false } }),
    ...(terminal && { terminal: { ...terminal, ...idleTerminal } }),
  };
}
