/*
 * Russian texts for the queue of orders, which go from being prepared to ready and then handed
 * over; an order can also be set back.
 */
import type { FinishedTranslation } from '../key';

export const qds: FinishedTranslation['qds'] = {
  title: 'Очередь',
  inProgress: 'Готовится',
  readyForPickup: 'Готово к выдаче',
  markReady: 'Готов',
  handedOver: 'Выдан',
  backToInProgress: 'Не готов',
  noOrders: 'Заказов нет',
  revert: 'Вернуть',
  settings: 'Настройки очереди',
  hideReadyOrdersOlderThan: 'Скрывать готовые заказы через',
  configUpdateFailed: 'Не удалось сохранить настройку. Попробуйте ещё раз.',
};
