/*
 * Russian texts for finding a hotel room by number or surname. The hint's limit of 5 is fixed
 * text.
 */
import type { FinishedTranslation } from '../key';

export const opera: FinishedTranslation['opera'] = {
  searchByRoomNo: 'Номер комнаты',
  searchByLastName: 'Фамилия',
  searchByRoomOrName: 'Комната или фамилия',
  noRoomsFound: 'Комнаты не найдены',
  reservationSearchHint: 'Показано только 5 броней. Если нужной нет, уточните запрос.',
};
