import { messageOf, statusOf } from '@/core/api/errors';
import { sendWrite } from '@/core/api/fetchData';
import { addPosErrorLog } from '@/core/log/appLogger';
import type { ThunkAction } from '@/core/store/thunk';
import { sha256 } from '@/core/utils/sha256';
import type { PosUser } from '@/features/users/types';

/** Somebody stands at the till and waits; in an outage an answer is a stroke of luck. */
const LONGEST_WAIT = { online: 10_000, offline: 3000 };

/** Whether it is the password that the till knows of: it works without a network. */
export async function isKnownPassword({ hash, salt }: PosUser, password: string): Promise<boolean> {
  try {
    return Boolean(hash) && (await sha256(`${password}${salt ?? ''}`)) === hash;
  } catch (error) {
    // A browser computes it only for pages that came over a safe connection.
    void addPosErrorLog(`The password could not be compared: ${messageOf(error)}`);
    return false;
  }
}

type Verdict = 'right' | 'wrong' | 'notAsked' | 'unknown';

const REFUSALS = new Map<number | undefined, Verdict>([
  [403, 'wrong'],
  [401, 'notAsked'],
]);

/**
 * What the back office says of a password: nothing known when it doesn't answer, "notAsked" when the till itself wasn't let
 * in. An answer without a body may come from anybody on the way; while the hub is connected, nobody stands in between.
 */
export const askAboutPassword =
  ({ vxUserId }: PosUser, password: string): ThunkAction<Promise<Verdict>> =>
  async (_, getState) => {
    const timeout = LONGEST_WAIT[getState().offline.online ? 'online' : 'offline'];
    try {
      const isSaid = await sendWrite('post', 'login', { vxUserId, password }, { timeout });
      return isSaid || getState().socketStatus.status === 'connected' ? 'right' : 'unknown';
    } catch (error) {
      return REFUSALS.get(statusOf(error)) ?? 'unknown';
    }
  };
