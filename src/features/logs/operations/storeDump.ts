/*
 * Writes a fixed choice of the store's slices as one JSON text, which goes through `maskSecrets`
 * before it is returned.
 */
import { maskSecrets } from '@/core/log/maskSecrets';
import type { ThunkAction } from '@/core/store/thunk';

const DUMPED = ['counters', 'dataSync', 'invoiceRows', 'invoices', 'offline', 'logs', 'payment', 'shifts'];

/** What support needs to see of the till's state, as JSON. */
export const filterStoreData = (): ThunkAction<string> => (_, getState) => {
  const state = getState() as unknown as Readonly<Record<string, unknown>>;
  // JSON would show a Map as `{}`, so its entries become a plain object.
  const asText = (_name: string, value: unknown) => (value instanceof Map ? Object.fromEntries(value) : value);
  return maskSecrets(JSON.stringify(Object.fromEntries(DUMPED.map((name) => [name, state[name]])), asText));
};
