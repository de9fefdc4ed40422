import { messageOf } from '@/core/api/errors';
import { addPosErrorLog } from '@/core/log/appLogger';
import { saved } from '@/core/store/persistence';
import { withTimeLimit } from '@/core/utils/timeLimit';

/** Somebody waits at the counter. */
const DISK_LIMIT = 5000;

/** The disk knows what the back office is about to be asked for. `what` goes on without it when it takes too long. */
export const writtenDown = (what: string): Promise<void> =>
  withTimeLimit(DISK_LIMIT, saved).catch((error) => {
    void addPosErrorLog(`${what} goes on without the disk: ${messageOf(error)}`);
  });
