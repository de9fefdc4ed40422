/*
 * Finnish title for additional information, the group's single text.
 */
import type { FinishedTranslation } from '../key';

export const info: FinishedTranslation['info'] = {
  title: 'Lisätiedot',
};
