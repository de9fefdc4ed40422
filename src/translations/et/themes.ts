/*
 * Estonian names for the themes; default is 'Hele', the light one.
 */
import type { FinishedTranslation } from '../key';

export const themes: FinishedTranslation['themes'] = {
  default: 'Hele',
  dark: 'Tume',
  marigold: 'Saialill',
  pink: 'Roosa',
};
