import type { Cashpoint } from '../types';

/** Names repeat from shop to shop; the number tells them apart. */
export const cashpointTitle = ({ cashpointName, cashpointId }: Cashpoint): string =>
  `${cashpointName ?? ''} (${cashpointId})`.trim();
