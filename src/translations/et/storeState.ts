/*
 * Estonian texts for a product's stock.
 */
import type { FinishedTranslation } from '../key';

/**
 * loadStoreStateHint quotes the loadStoreState label, so change both together.
 */
export const storeState: FinishedTranslation['storeState'] = {
  storeState: 'Laoseis',
  loadStoreState: 'Näita laoseisu',
  loadStoreStateHint: 'Vajuta „Näita laoseisu“',
  store: 'Ladu',
  noStoreState: 'Seda toodet pole üheski laos',
};
