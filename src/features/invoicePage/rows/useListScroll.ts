import type { RefObject } from 'react';
import { useEffect, useRef } from 'react';
import type { ListEntry } from './rules/rowEntries';
import { isGuestHeader } from './rules/rowEntries';

/** The last row of the guest, where the product lands that was just added for them. */
function endOfGuest(entries: readonly ListEntry[], guest: number): number {
  const next = entries.findIndex((entry) => isGuestHeader(entry) && entry.clientId > guest);
  return (next === -1 ? entries.length : next) - 1;
}

/** Reading a place on the page during the drawing would lay it out twice. */
const scrollTo = (list: RefObject<HTMLElement | null>, at: number, options: ScrollIntoViewOptions) => {
  const frame = requestAnimationFrame(() => list.current?.children[at]?.scrollIntoView(options));
  return () => cancelAnimationFrame(frame);
};

/** Keeps what the waiter does in sight: the product just added, and the guest just chosen. */
export function useListScroll(entries: readonly ListEntry[], guest: number): RefObject<HTMLDivElement | null> {
  const list = useRef<HTMLDivElement>(null);
  const rows = entries.filter((entry) => !isGuestHeader(entry)).length;
  const shown = useRef({ rows, guest });
  useEffect(() => {
    const before = shown.current;
    shown.current = { rows, guest };
    if (rows > before.rows) return scrollTo(list, endOfGuest(entries, guest), { block: 'nearest' });
    if (guest === before.guest) return;
    const header = entries.findIndex((entry) => isGuestHeader(entry) && entry.clientId === guest);
    if (header >= 0) return scrollTo(list, header, { block: 'start', behavior: 'smooth' });
  }, [entries, rows, guest]);
  return list;
}
