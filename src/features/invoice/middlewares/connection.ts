import { onActions } from '@/core/store/middleware';
import { forgetFreshBills } from '../operations/freshBills';

/** Notices when the till no longer hears what others do to the bills. */
export const connectionMiddleware = onActions((action, next) => {
  if (action.type === 'Offline/STATUS_CHANGED' && !action.payload.online) forgetFreshBills();
  return next(action);
});
