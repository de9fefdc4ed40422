/*
 * Russian texts for limits on how many of a product are left, set and removed singly or for a
 * selection.
 */
import type { FinishedTranslation } from '../key';

/**
 * `unavailableMessage` ends in a question, so the product can still be added;
 * `unavailableModifierMessage` only points to the limits. With `available` 2, both say "осталось
 * 2" after the product's name.
 */
export const productQuantityLimits: FinishedTranslation['productQuantityLimits'] = {
  title: 'Лимиты товаров',
  limitedProducts: 'С лимитом',
  allProducts: 'Все товары',
  availableQuantity: 'Осталось',
  limit: 'Лимит',
  setLimit: 'Задать лимит',
  updateLimit: 'Изменить лимит',
  removeLimit: 'Снять лимит',
  removeSelectedLimits: 'Снять выбранные лимиты',
  enterAvailableQuantity: 'Сколько осталось?',
  confirmRemoveLimit: 'Лимит этого товара будет снят. Продолжить?',
  confirmRemoveSelectedLimits: 'Лимиты выбранных товаров будут сняты. Продолжить?',
  noLimits: 'Товары не найдены',
  setLimitFailed: 'Не удалось задать лимит. Попробуйте ещё раз.',
  removeLimitFailed: 'Не удалось снять лимит. Попробуйте ещё раз.',
  unavailableTitle: 'Осталось слишком мало',
  unavailableMessage: '%{productName}: осталось %{available}. Всё равно добавить?',
  unavailableModifierMessage: '%{productName}: осталось %{available}. Проверьте лимиты товаров.',
  cancelAdd: 'Не добавлять',
  acknowledge: 'OK',
};
