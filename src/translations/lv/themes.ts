/*
 * Latvian names of the colour themes; default is called light.
 */
import type { FinishedTranslation } from '../key';

export const themes: FinishedTranslation['themes'] = {
  default: 'Gaišs',
  dark: 'Tumšs',
  marigold: 'Samtene',
  pink: 'Rozā',
};
