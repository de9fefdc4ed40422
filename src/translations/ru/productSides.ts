/*
 * Russian texts for stepping through a product's side dishes; `submit` carries an amount.
 */
import type { FinishedTranslation } from '../key';

export const productSides: FinishedTranslation['productSides'] = {
  title: 'Добавки',
  submit: 'Добавить %{amount}',
  next: 'Далее',
  back: 'Назад',
  noSides: 'Добавок нет',
};
