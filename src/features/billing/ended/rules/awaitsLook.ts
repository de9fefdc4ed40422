import type { EndedBillsState, EndedHere } from '../types';

/**
 * Others may have ordered on a bill that was merged or voided here, and the till hasn't looked since somebody wanted to log it out.
 * Of one that was paid here the till that ordered sees to the rest.
 */
export const awaitsLook = (
  { payments, lookedAt = 0 }: EndedHere,
  logOutAsked: EndedBillsState['logOutAsked'] = Number.POSITIVE_INFINITY,
): boolean => !payments && lookedAt < logOutAsked;
