import { onActions } from '@/core/store/middleware';
import { followNewNumber, forgetPendingPayment } from './pending/record';

/** The record of a card payment lies beside the state on the disk, and follows what happens to that. */
export const cardPaymentsMiddleware = onActions((action, next) => {
  const result = next(action);
  if (action.type === 'LOG_OUT') void forgetPendingPayment();
  if (action.type === 'Invoice/RENUMBER') void followNewNumber(action);
  return result;
});
