/*
 * Russian texts that offer newer goods and prices, to be fetched now or later.
 */
import type { FinishedTranslation } from '../key';

export const dataUpdate: FinishedTranslation['dataUpdate'] = {
  updateAvailable: 'Есть новые данные',
  updateNow: 'Обновить сейчас',
  updateLater: 'Позже',
  updateAvailableSubtitle: 'Обновите, чтобы получить новые товары и цены',
};
