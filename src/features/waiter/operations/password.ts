import { communicate } from '@/core/api/communicate';
import { messageOf, statusOf } from '@/core/api/errors';
import { addPosErrorLog } from '@/core/log/appLogger';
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

/** The back office's word on a password, as an HTTP status; nothing when it doesn't answer. */
export const askAboutPassword = (
  { vxUserId }: PosUser,
  password: string,
  isOnline: boolean,
): Promise<number | undefined> =>
  communicate({
    url: 'login',
    method: 'post',
    data: { vxUserId, password },
    options: { timeout: LONGEST_WAIT[isOnline ? 'online' : 'offline'] },
  }).then(({ status }) => status, statusOf);
