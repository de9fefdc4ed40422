import type { Invoice } from '../types';

/** The back office may say nothing at all of a bill that no cashpoint shows. */
const shownIn = (openedIn: string | null | undefined): string[] =>
  (openedIn ?? '').split(',').filter((entry) => /^\d+$/.test(entry.trim()));

/** The cashpoints that show a bill, without one of them; nothing when that one doesn't show it. */
export function withoutCashpoint(
  openedIn: string | null | undefined,
  cashpointId: number | undefined,
): string | undefined {
  const shown = shownIn(openedIn);
  const others = shown.filter((entry) => Number(entry) !== cashpointId);
  return others.length === shown.length ? undefined : others.map((entry) => `${entry},`).join('');
}

export const cashpointsShowing = (openedIn: string | null | undefined): number[] => shownIn(openedIn).map(Number);

export const isShownElsewhere = (
  { currentlyOpenedInPos }: Pick<Invoice, 'currentlyOpenedInPos'>,
  cashpointId: number | undefined,
): boolean => shownIn(currentlyOpenedInPos).some((entry) => Number(entry) !== cashpointId);
