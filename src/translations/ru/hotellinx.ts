/*
 * Russian texts for charging an invoice to a hotel room through Hotellinx, mostly reasons why it
 * didn't work.
 */
import type { FinishedTranslation } from '../key';

/**
 * Two messages must not be confused. `transferUncertain` means that the room may have been charged
 * already; `chargedNotSaved` means that it was, and that repeating adds the payment to the invoice
 * without a second charge.
 */
export const hotellinx: FinishedTranslation['hotellinx'] = {
  noHotels: 'Ни одна гостиница не настроена. Добавьте её в бэк-офисе.',
  noConnection: 'Нет связи с сервером Hotellinx. Проверьте сеть и попробуйте ещё раз.',
  noInternet: 'Нет интернета, поэтому нет и связи с Hotellinx',
  communicationError: 'Сервер Hotellinx ответил неожиданно. Попробуйте ещё раз.',
  accountNotExist: 'В Hotellinx нет гостевого счёта этой комнаты',
  accountNotOpen: 'Гостевой счёт этой комнаты в гостинице не открыт',
  guestCheckedOut: 'Гость уже выехал',
  noCredit: 'Для этого гостя запись на комнату запрещена',
  wrongAmount: 'Hotellinx не принял сумму',
  declinedWithCode: 'Hotellinx отклонил запись (код %{code})',
  transferUncertain: 'Гостиница не подтвердила запись. Возможно, сумма уже записана на комнату.',
  chargedNotSaved:
    'Сумма записана на комнату, но в счёте этой оплаты ещё нет. Нажмите «Повторить», чтобы добавить её. На комнату больше ничего не запишется.',
  selectGuest: 'Выберите гостя',
  search: 'Поиск гостя',
};
