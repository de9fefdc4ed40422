import { perStore } from '@/core/store/holder';

const since = perStore(() => ({ connection: new Set<number>() }));

/**
 * The bills whose copy here was compared with the back office's since the till is online, and since their sending last
 * failed or a payment was taken back: the hub has kept them up to date from then on. Take the set when you ask, and add to
 * it when the answer comes.
 */
export const freshBills = (): Set<number> => since().connection;

/** While the till is offline others change the bills without its knowing, whatever it reads then. */
export function forgetFreshBills(): void {
  since().connection = new Set();
}
