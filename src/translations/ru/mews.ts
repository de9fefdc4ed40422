/*
 * Russian texts for charging an invoice to a room through Mews: the search for a room or guest,
 * and what prevents the charge.
 */
import type { FinishedTranslation } from '../key';

/**
 * A room takes the whole invoice or nothing, so `noPartialPayment` asks to return earlier payments
 * first.
 */
export const mews: FinishedTranslation['mews'] = {
  noPartialPayment:
    'На комнату можно записать только счёт целиком. Верните прежние платежи или выберите другой способ оплаты.',
  room: 'Комната %{room}',
  searchByRoomOrGuest: 'Комната или гость',
  rooms: 'Комнаты (%{count})',
  guests: 'Гости (%{count})',
  noRoomsOrGuestsFound: 'Комнаты и гости не найдены',
  paymaster: 'Общий счёт группы',
  noRoomAssigned: 'Без комнаты',
  noClientsInGivenRoom: 'В этой комнате нет гостей',
  dataLoadingFailed: 'Не удалось загрузить комнаты и гостей. Попробуйте ещё раз.',
  offlineError: 'Чтобы записать на комнату, нужна связь',
  paymentInProgress: 'Сумма записывается на комнату',
  floor: 'Этаж %{floor}',
};
