/*
 * Finnish texts for choosing side dishes, with %{amount} in the submit text.
 */
import type { FinishedTranslation } from '../key';

export const productSides: FinishedTranslation['productSides'] = {
  title: 'Lisukkeet',
  submit: 'Lisää %{amount}',
  next: 'Seuraava',
  back: 'Takaisin',
  noSides: 'Ei lisukkeita',
};
