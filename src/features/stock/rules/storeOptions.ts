import type { WriteOffDraft, WriteOffState, WriteOffStore } from '../types';

/** Until the list has come, the till's own store can be chosen all the same. */
function buildWriteOffStoreOptions(
  stores: readonly WriteOffStore[],
  defaultStoreId: number | null,
  isLoaded = false,
): readonly WriteOffStore[] {
  if (stores.length > 0) return stores;
  return isLoaded || defaultStoreId === null ? [] : [{ storeId: defaultStoreId, storeName: null }];
}

const storeLabel = ({ storeId, storeName }: WriteOffStore): string => storeName || `#${storeId}`;

/** The stores to choose from, with the one that was chosen before the list had come. */
export function storeChoices(state: WriteOffState, defaultStoreId: number | null): { value: number; label: string }[] {
  const { stores, storesLoaded, draft } = state;
  const options = [...buildWriteOffStoreOptions(stores, defaultStoreId, storesLoaded)];
  const { storeId } = draft;
  const isMissing = storeId !== null && !options.some((option) => option.storeId === storeId);
  if (isMissing && !storesLoaded) options.push({ storeId, storeName: null });
  return options.map((option) => ({ value: option.storeId, label: storeLabel(option) }));
}

/**
 * The store that the draft should have: its own as long as it may be used, else the till's. Rows that were meant for
 * another store wait until somebody chooses: their products would leave the wrong one.
 */
export function settledStore(
  { storeId, rows }: WriteOffDraft,
  { stores, storesLoaded }: WriteOffState,
  defaultStoreId: number | null,
): number | null {
  const isUsable = (id: number) => !storesLoaded || stores.some((store) => store.storeId === id);
  if (storeId !== null && isUsable(storeId)) return storeId;
  return rows.length === 0 && defaultStoreId !== null && isUsable(defaultStoreId) ? defaultStoreId : null;
}
