/*
 * Gives the Arabic title for messages, its single text.
 */
import type { Translation } from '../key';

export const messages: Translation['messages'] = {
  title: 'الرسائل',
};
