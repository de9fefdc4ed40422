import { addPosLog } from '@/core/log/appLogger';
import { perStore } from '@/core/store/holder';
import type { WebOrder } from '@/features/webOrders/types';

/** A list that was on its way meanwhile may still call an accepted order new. */
const REMEMBERED = 60_000;

interface Accept {
  status: number;
  /** Not before it has ended does its time begin to run. */
  endedAt: number;
  ended: Promise<unknown>;
}

const accepts = perStore(() => new Map<number, Accept>());

export const isBeingAccepted = (orderId: number): boolean =>
  accepts().get(orderId)?.endedAt === Number.POSITIVE_INFINITY;

/** Settles when nobody here is accepting the order any more, however that ended. */
export const acceptEnded = async (orderId: number): Promise<void> => {
  if (isBeingAccepted(orderId)) await accepts().get(orderId)?.ended;
};

/**
 * A press, a message and a timer may all want to accept the same order: only the first does, and the others get nothing.
 * An order that has gone on since can be accepted again, and so can one that failed.
 */
export async function acceptOnce<R>(order: WebOrder, work: () => Promise<R>): Promise<R | undefined> {
  const { orderId, invoice, deliveryStatus: status } = order;
  const known = accepts();
  const last = known.get(orderId);
  const isFresh = last !== undefined && last.status === status && Date.now() - last.endedAt < REMEMBERED;
  if (isFresh || isBeingAccepted(orderId)) {
    void addPosLog(
      `Skipping duplicate accept of web order ${orderId} (invoice ${invoice}), one is already in progress`,
    );
    return undefined;
  }
  let tellEnd = () => {};
  const ended = new Promise<void>((resolve) => {
    tellEnd = resolve;
  });
  known.set(orderId, { status, endedAt: Number.POSITIVE_INFINITY, ended });
  try {
    const result = await work();
    known.set(orderId, { status, endedAt: Date.now(), ended });
    return result;
  } catch (error) {
    known.delete(orderId);
    throw error;
  } finally {
    tellEnd();
  }
}
