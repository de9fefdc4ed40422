/*
 * Finnish texts for stock levels; loadStoreStateHint quotes the wording of loadStoreState, so
 * change the two together.
 */
import type { FinishedTranslation } from '../key';

export const storeState: FinishedTranslation['storeState'] = {
  storeState: 'Varastosaldo',
  loadStoreState: 'Näytä varastosaldo',
  loadStoreStateHint: 'Paina ”Näytä varastosaldo”',
  store: 'Varasto',
  noStoreState: 'Tuotetta ei ole missään varastossa',
};
