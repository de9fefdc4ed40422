import { onActions } from '@/core/store/middleware';
import { endOldQuestions } from '@/features/invoice/operations/readInvoice';
import { forgetFreshBills } from '../operations/freshBills';

/** What was read while the till didn't hear what others do to the bills may be out of date. */
export const connectionMiddleware = onActions((action, next) => {
  if (action.type === 'Offline/STATUS_CHANGED') {
    forgetFreshBills();
    if (action.payload.online) endOldQuestions();
  }
  return next(action);
});
