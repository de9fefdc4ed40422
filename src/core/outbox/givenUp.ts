import type { AnyAction } from '@/core/store/actions';
import type { RootState } from '@/core/store/state';
import { isThereAlready } from './retries';
import type { QueuedAction } from './types';

/**
 * What has left the outbox without reaching the back office, which keeps refusing it. Ask it after the reducers; whoever
 * queued such a thing tells the people at the till.
 */
export function givenUp(action: AnyAction, { offline }: RootState): QueuedAction | undefined {
  if (action.type !== 'Offline/DEFAULT_ROLLBACK') return undefined;
  const sent = action.meta?.offlineAction as QueuedAction | undefined;
  if (!sent || isThereAlready(sent, action.payload)) return undefined;
  return offline.outbox.some(({ meta }) => meta.transaction === sent.meta.transaction) ? undefined : sent;
}
