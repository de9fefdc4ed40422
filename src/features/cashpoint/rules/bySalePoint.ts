import type { Cashpoint } from '../types';

export interface SalePointSection {
  title: string;
  data: Cashpoint[];
}

/** The cashpoints under the names of their sale points, in the order of those names. */
export function groupBySalePoint(cashpoints: readonly Cashpoint[]): SalePointSection[] {
  const sections = new Map<string, Cashpoint[]>();
  const nameOf = (cashpoint: Cashpoint): string => `${cashpoint.salepointName ?? ''}`;
  for (const cashpoint of [...cashpoints].sort((a, b) => nameOf(a).localeCompare(nameOf(b)))) {
    const section = sections.get(nameOf(cashpoint));
    if (section) section.push(cashpoint);
    else sections.set(nameOf(cashpoint), [cashpoint]);
  }
  return [...sections].map(([title, data]) => ({ title, data }));
}
