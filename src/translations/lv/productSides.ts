/*
 * Latvian texts for adding side dishes; the submit caption carries %{amount}.
 */
import type { FinishedTranslation } from '../key';

export const productSides: FinishedTranslation['productSides'] = {
  title: 'Piedevas',
  submit: 'Pievienot %{amount}',
  next: 'Tālāk',
  back: 'Atpakaļ',
  noSides: 'Nav piedevu',
};
