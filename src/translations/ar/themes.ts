/*
 * Arabic names of the colour themes; default reads as the light one.
 */
import type { FinishedTranslation } from '../key';

export const themes: FinishedTranslation['themes'] = {
  default: 'فاتح',
  dark: 'داكن',
  marigold: 'أصفر ذهبي',
  pink: 'وردي',
};
