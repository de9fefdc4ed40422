import { onActions } from '@/core/store/middleware';
import { setLanguageFromConfig } from '@/features/config/operations/language';
import { selectActiveWaiter } from './selectors';

/**
 * The screens speak the language of whoever works here. However their time at the till ends, they go back to the
 * company's, and follow its settings while nobody is there.
 */
export const waiterLanguageMiddleware = onActions((action, next, { dispatch, getState }) => {
  const before = selectActiveWaiter(getState());
  const result = next(action);
  if (selectActiveWaiter(getState())) return result;
  if (before || action.type === 'LOAD_POS_CONFIG_V2_SUCCESS') dispatch(setLanguageFromConfig());
  return result;
});
