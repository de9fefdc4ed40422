/*
 * Latvian texts for warehouse stock; loadStoreStateHint quotes the caption of loadStoreState, so
 * change both together.
 */
import type { FinishedTranslation } from '../key';

export const storeState: FinishedTranslation['storeState'] = {
  storeState: 'Noliktavas atlikums',
  loadStoreState: 'Rādīt atlikumu',
  loadStoreStateHint: 'Nospiediet „Rādīt atlikumu”',
  store: 'Noliktava',
  noStoreState: 'Šīs preces nav nevienā noliktavā',
};
