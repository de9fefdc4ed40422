/*
 * Russian texts for a till that can't start and for a guest display that fails, most with the step
 * that helps.
 */
import type { FinishedTranslation } from '../key';

export const desktop: FinishedTranslation['desktop'] = {
  cannotStart: 'Касса не запускается',
  diskFull: 'Диск заполнен. Освободите место и запустите кассу снова.',
  diskReadOnly: 'На диск нельзя записать данные',
  guestDisplayTitle: 'Ошибка экрана покупателя',
  guestDisplayFailed: 'Не удалось открыть экран покупателя. Запустите кассу снова.',
  errorCode: 'Код ошибки',
};
