import { onActions } from '@/core/store/middleware';
import { forgetFreshBills } from '../operations/freshBills';

/** What was read while the till didn't hear what others do to the bills may be out of date. */
export const connectionMiddleware = onActions((action, next) => {
  if (action.type === 'Offline/STATUS_CHANGED') forgetFreshBills();
  return next(action);
});
