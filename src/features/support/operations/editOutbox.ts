import { addPosLog } from '@/core/log/appLogger';
import type { QueuedAction } from '@/core/outbox/types';
import type { ThunkAction } from '@/core/store/thunk';
import { selectCurrentUser } from '@/features/waiter/selectors';
import { editQueueItem } from './editQueueItem';

const INDENT = 4;

/** A queued write as support reads and mends it. */
export const textOf = (value: unknown): string => JSON.stringify(value, null, INDENT);

const note =
  (what: string, details: string): ThunkAction =>
  (_, getState) => {
    const { vxUserId } = selectCurrentUser(getState()).currentUser;
    void addPosLog(`Support Menu - offline action: action ${what} (UserID=${vxUserId}): ${details}`);
  };

/** Takes a write out of the outbox as if it had arrived; the back office never hears of it. */
export const deleteQueued =
  (entry: QueuedAction): ThunkAction =>
  (dispatch) => {
    dispatch(note('deleted', JSON.stringify(entry)));
    dispatch({ type: 'Offline/DEFAULT_COMMIT', meta: { completed: true, success: true, offlineAction: entry } });
  };

/** The edited write takes the old one's place and is tried at once. */
export const replaceQueued =
  (entry: QueuedAction, edited: QueuedAction): ThunkAction =>
  (dispatch) => {
    dispatch(note('edited', `\nWAS:\n${textOf(entry)}\nNOW:\n${textOf(edited)}`));
    dispatch(editQueueItem(entry.meta.transaction, edited));
  };
