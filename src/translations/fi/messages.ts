/*
 * Finnish title for the messages, the group's single text.
 */
import type { FinishedTranslation } from '../key';

export const messages: FinishedTranslation['messages'] = {
  title: 'Viestit',
};
