import { onActions } from '@/core/store/middleware';
import { selectIsRestoring } from '@/core/store/persistence';
import { settleByCopy } from './operations/settleCharges';
import { selectOpenCharges } from './selectors';

/**
 * A charge that had no answer is settled as soon as its payment is on the bill here, whatever screen is open: later another
 * till may have returned it, and only that one's shift would know of it.
 */
export const giftoMiddleware = onActions((action, next, { dispatch, getState }) => {
  const result = next(action);
  if (selectIsRestoring(getState())) return result;
  for (const invoiceNo of selectOpenCharges(getState())) dispatch(settleByCopy(invoiceNo));
  return result;
});
