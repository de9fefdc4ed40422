/*
 * Arabic wording for what a product still needs: price, client or reference number.
 */
import type { FinishedTranslation } from '../key';

export const productMissingInfoModal: FinishedTranslation['productMissingInfoModal'] = {
  price: 'السعر',
  serviceCardClientRequired: 'اختر عميلًا لبطاقة الزيارات',
  referenceNo: 'الرقم المرجعي',
};
