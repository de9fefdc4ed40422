/*
 * Russian texts for stock levels; `loadStoreStateHint` quotes the button `loadStoreState`, so
 * change both together.
 */
import type { FinishedTranslation } from '../key';

export const storeState: FinishedTranslation['storeState'] = {
  storeState: 'Остатки на складе',
  loadStoreState: 'Показать остатки',
  loadStoreStateHint: 'Нажмите «Показать остатки»',
  store: 'Склад',
  noStoreState: 'Этого товара нет ни на одном складе',
};
