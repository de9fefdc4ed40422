/*
 * Russian names of the colour themes; `default` is the light one.
 */
import type { FinishedTranslation } from '../key';

export const themes: FinishedTranslation['themes'] = {
  default: 'Светлая',
  dark: 'Тёмная',
  marigold: 'Оранжевая',
  pink: 'Розовая',
};
