import { onActions } from '@/core/store/middleware';
import { setLanguageFromConfig } from '@/features/config/operations/language';
import { selectActiveWaiter } from './selectors';

/** However a waiter's time at the till ends, the screens go back to the company's language. */
export const waiterLanguageMiddleware = onActions((action, next, { dispatch, getState }) => {
  const before = selectActiveWaiter(getState());
  const result = next(action);
  if (before && !selectActiveWaiter(getState())) dispatch(setLanguageFromConfig(getState().config.posConfig));
  return result;
});
