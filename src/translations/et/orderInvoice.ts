/*
 * Estonian texts for takeaway, delivery and sending an order to another shared space.
 */
import type { FinishedTranslation } from '../key';

/**
 * delivery reads 'Kojuvedu', bringing the order home, while the address, details and time labels
 * use 'tarne'.
 */
export const orderInvoice: FinishedTranslation['orderInvoice'] = {
  sendOrderToAnotherSharedSpace: 'Saada teise ühisesse ruumi',
  deliveryAddress: 'Tarneaadress',
  deliveryInfo: 'Tarne andmed',
  deliveryTime: 'Tarneaeg',
  deliveryTimeAsap: 'Esimesel võimalusel',
  deliveryTimeCustom: 'Muu aeg',
  takeaway: 'Kaasa',
  delivery: 'Kojuvedu',
  sharedSpaces: 'Ühised ruumid',
  noSharedSpaces: 'Ühiseid ruume pole',
  selfDelivery: 'Oma kuller',
};
