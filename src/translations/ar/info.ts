/*
 * Gives the Arabic title for additional information, its single text.
 */
import type { Translation } from '../key';

export const info: Translation['info'] = {
  title: 'معلومات إضافية',
};
