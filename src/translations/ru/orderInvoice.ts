/*
 * Russian texts for orders that are delivered, taken away or sent to another shared space. The
 * delivery time is either as soon as possible or one that is chosen.
 */
import type { FinishedTranslation } from '../key';

export const orderInvoice: FinishedTranslation['orderInvoice'] = {
  sendOrderToAnotherSharedSpace: 'Отправить в другое общее пространство',
  deliveryAddress: 'Адрес доставки',
  deliveryInfo: 'Данные доставки',
  deliveryTime: 'Время доставки',
  deliveryTimeAsap: 'Как можно скорее',
  deliveryTimeCustom: 'Другое время',
  takeaway: 'С собой',
  delivery: 'Доставка',
  sharedSpaces: 'Общие пространства',
  noSharedSpaces: 'Общих пространств нет',
  selfDelivery: 'Своя доставка',
};
