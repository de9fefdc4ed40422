/*
 * Estonian texts for choosing side dishes, with the amount shown on the add button.
 */
import type { FinishedTranslation } from '../key';

export const productSides: FinishedTranslation['productSides'] = {
  title: 'Lisandid',
  submit: 'Lisa %{amount}',
  next: 'Edasi',
  back: 'Tagasi',
  noSides: 'Lisandeid pole',
};
