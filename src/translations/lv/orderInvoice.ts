/*
 * Latvian texts for delivery and takeaway orders and for sending an order to another shared space.
 * deliveryTimeAsap means as soon as possible, deliveryTimeCustom another time.
 */
import type { FinishedTranslation } from '../key';

export const orderInvoice: FinishedTranslation['orderInvoice'] = {
  sendOrderToAnotherSharedSpace: 'Nosūtīt uz citu koplietoto telpu',
  deliveryAddress: 'Piegādes adrese',
  deliveryInfo: 'Piegādes dati',
  deliveryTime: 'Piegādes laiks',
  deliveryTimeAsap: 'Cik drīz vien iespējams',
  deliveryTimeCustom: 'Cits laiks',
  takeaway: 'Līdzņemšanai',
  delivery: 'Piegāde',
  sharedSpaces: 'Koplietotās telpas',
  noSharedSpaces: 'Nav koplietotu telpu',
  selfDelivery: 'Pašu piegāde',
};
