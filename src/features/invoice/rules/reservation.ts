import type { Invoice, InvoiceExtraInfo } from '../types';

/** The table reservation that a bill belongs to. */
function getReservationId(invoice: Pick<Invoice, 'extraInfoJson'> | null | undefined): string | null {
  const { reservationId } = invoice?.extraInfoJson?.mozrest ?? {};
  return String(reservationId ?? '').trim() || null;
}

export const isReservationLinked = (invoice: Pick<Invoice, 'extraInfoJson'> | null | undefined): boolean =>
  getReservationId(invoice) !== null;

/** The reservations of some bills: bills of different ones can't become one. */
export const findMergeReservationConflict = (invoices: readonly Pick<Invoice, 'extraInfoJson'>[]): string[] => [
  ...new Set(invoices.flatMap((invoice) => getReservationId(invoice) ?? [])),
];

/** What a bill made from another one takes along; the reservation service knows the bill by its new number then. */
export function carryOverExtraInfoJson(
  source: Pick<Invoice, 'extraInfoJson'>,
  newCheckNumber: number | string,
): InvoiceExtraInfo | undefined {
  const { extraInfoJson } = source;
  if (!extraInfoJson) return undefined;
  const { mozrest } = extraInfoJson;
  if (!mozrest || !('checkNumber' in mozrest)) return { ...extraInfoJson };
  return { ...extraInfoJson, mozrest: { ...mozrest, checkNumber: String(newCheckNumber) } };
}
