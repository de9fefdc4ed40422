/*
 * Russian short messages on whether a row was deleted or not.
 */
import type { FinishedTranslation } from '../key';

export const toasterMessages: FinishedTranslation['toasterMessages'] = {
  rowDeletedSuccess: 'Позиция удалена',
  rowDeletedFail: 'Не удалось удалить позицию. Попробуйте ещё раз.',
};
