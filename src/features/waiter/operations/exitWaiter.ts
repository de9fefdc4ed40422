import { messageOf } from '@/core/api/errors';
import { service } from '@/core/services';
import type { ThunkAction } from '@/core/store/thunk';

/** The waiter leaves, and with them a manager who stepped in. The till then speaks the company's language again. */
export const exitWaiter = (): ThunkAction => (dispatch) => {
  dispatch({ type: 'Waiter/EXIT' });
  service('callTMS')?.().catch((error) => console.warn('The terminal did not look for news:', messageOf(error)));
};
