/*
 * Finnish texts for takeaway and delivery orders, with a delivery time that is either as soon as
 * possible or chosen, and for sending an order to another shared space.
 */
import type { FinishedTranslation } from '../key';

export const orderInvoice: FinishedTranslation['orderInvoice'] = {
  sendOrderToAnotherSharedSpace: 'Lähetä toiseen yhteiseen tilaan',
  deliveryAddress: 'Toimitusosoite',
  deliveryInfo: 'Toimituksen tiedot',
  deliveryTime: 'Toimitusaika',
  deliveryTimeAsap: 'Mahdollisimman pian',
  deliveryTimeCustom: 'Muu aika',
  takeaway: 'Mukaan',
  delivery: 'Toimitus',
  sharedSpaces: 'Yhteiset tilat',
  noSharedSpaces: 'Ei yhteisiä tiloja',
  selfDelivery: 'Oma toimitus',
};
