import type { Invoice } from '@/features/invoice/types';
import type { CloseAnswers } from './types';

/** The fields of the bill that the cashier's answers fill. An empty count of guests leaves the one of before. */
export function answeredHeader({
  header,
  statistics,
  salesPerson,
  isSalesPersonAwaited,
}: CloseAnswers): Partial<Invoice> {
  const { clientCount, customInfo1, customInfo2 } = statistics;
  const guests = Number.parseInt(clientCount, 10);
  return {
    ...header,
    ...(header.feature === undefined ? {} : { feature: header.feature.trim() }),
    ...(guests > 0 ? { clientCount: guests } : {}),
    ...(customInfo1 ? { customInfo1 } : {}),
    ...(customInfo2 ? { customInfo2 } : {}),
    ...(salesPerson && !isSalesPersonAwaited ? { salesPerson } : {}),
  };
}
