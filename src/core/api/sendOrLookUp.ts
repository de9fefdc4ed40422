import { ANSWER_TIME_LIMIT, withTimeLimit } from '../utils/timeLimit';
import { wasRefused } from './errors';

/**
 * A change behind a press. When its answer got lost, `hasArrived` asks the back office whether it is there; rejects only
 * when it isn't, or nobody can say.
 */
export async function sendOrLookUp(
  send: (signal: AbortSignal) => Promise<unknown>,
  hasArrived: () => Promise<boolean>,
): Promise<void> {
  try {
    await withTimeLimit(ANSWER_TIME_LIMIT, send);
  } catch (error) {
    const isDone = !wasRefused(error) && (await withTimeLimit(ANSWER_TIME_LIMIT, hasArrived).catch(() => false));
    if (!isDone) throw error;
  }
}
