import { onActions } from '@/core/store/middleware';
import { giveShiftNumbers } from '../operations/shiftNumbers';

/** At once, as the shift may end before its last sales have left the till. */
export const shiftNumbersMiddleware = onActions((action, next, { dispatch }) => {
  const result = next(action);
  if (action.type === 'Shift/LOAD_SUCCESS') dispatch(giveShiftNumbers());
  return result;
});
