/*
 * Russian labels for what must still be given before a product can be sold.
 */
import type { FinishedTranslation } from '../key';

export const productMissingInfoModal: FinishedTranslation['productMissingInfoModal'] = {
  price: 'Цена',
  serviceCardClientRequired: 'Выберите клиента для абонемента',
  referenceNo: 'Номер ссылки',
};
