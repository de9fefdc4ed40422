/*
 * Finnish title of the fakeEmv group, which reads simply as “Card”.
 */
import type { FinishedTranslation } from '../key';

export const fakeEmv: FinishedTranslation['fakeEmv'] = {
  title: 'Kortti',
};
