import { groupBy } from '@/core/utils/lists';
import type { Cashpoint } from '../types';

export interface SalePointSection {
  title: string;
  data: Cashpoint[];
}

const nameOf = ({ salepointName }: Cashpoint): string => `${salepointName ?? ''}`;

/** The cashpoints under the names of their sale points, in the order of those names. */
export const groupBySalePoint = (cashpoints: readonly Cashpoint[]): SalePointSection[] =>
  [...groupBy(cashpoints, nameOf)].sort(([a], [b]) => a.localeCompare(b)).map(([title, data]) => ({ title, data }));
