export const storeState = {
  storeState: 'Store state',
  loadStoreState: 'Load store state',
  store: 'Store',
  noStoreState: 'No store state',
} as const;
