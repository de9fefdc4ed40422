import { messageOf } from '@/core/api/errors';
import { addPosErrorLog } from '@/core/log/appLogger';
import { saved } from '@/core/store/persistence';
import { withTimeLimit } from '@/core/utils/timeLimit';
import { savePendingPayment } from '../pending/record';
import type { PendingRecord } from '../types';

/** Somebody waits at the counter. */
const DISK_LIMIT = 5000;

const complain = (error: unknown): void =>
  void addPosErrorLog(`A card payment goes on without the disk: ${messageOf(error)}`);

/** A disk that fails mustn't keep the shop from taking cards: the record is a net below the payment. */
export async function keep(pending: PendingRecord): Promise<void> {
  await withTimeLimit(DISK_LIMIT, () => savePendingPayment(pending)).catch(complain);
}

/** False while the disk fails or takes too long. */
export const isOnDisk = (): Promise<boolean> =>
  withTimeLimit(DISK_LIMIT, saved).then(
    () => true,
    (error) => {
      complain(error);
      return false;
    },
  );

/** The bill as it is now, and the record: both are on the disk before a terminal is asked for money. */
export async function begin(pending: PendingRecord): Promise<void> {
  const write = async (late: AbortSignal): Promise<void> => {
    await saved();
    // The payment has gone on, and may be over: a record of it now would never go.
    if (!late.aborted) await savePendingPayment(pending);
  };
  await withTimeLimit(DISK_LIMIT, write).catch(complain);
}
