/**
 * Texts for a product's stock. loadStoreStateHint quotes the loadStoreState label, so change both
 * together.
 */
export const storeState = {
  storeState: 'Stock',
  loadStoreState: 'Show stock',
  loadStoreStateHint: 'Press "Show stock"',
  store: 'Store',
  noStoreState: 'No store has this product in stock',
} as const;
