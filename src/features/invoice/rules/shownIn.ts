import type { Invoice } from '../types';

const shownIn = (openedIn: string): string[] => openedIn.split(',').filter((entry) => /^\d+$/.test(entry.trim()));

/** The cashpoints that show a bill, without one of them; nothing when that one doesn't show it. */
export function withoutCashpoint(openedIn: string, cashpointId: number | undefined): string | undefined {
  const shown = shownIn(openedIn);
  const others = shown.filter((entry) => Number(entry) !== cashpointId);
  return others.length === shown.length ? undefined : others.map((entry) => `${entry},`).join('');
}

export const isShownElsewhere = (
  { currentlyOpenedInPos }: Pick<Invoice, 'currentlyOpenedInPos'>,
  cashpointId: number | undefined,
): boolean => shownIn(currentlyOpenedInPos).some((entry) => Number(entry) !== cashpointId);
