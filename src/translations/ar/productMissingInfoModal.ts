import type { Translation } from '../key';

export const productMissingInfoModal: Translation['productMissingInfoModal'] = {
  price: 'السعر',
  serviceCardClientRequired: 'اختر عميلًا لبطاقة الزيارات',
  referenceNo: 'الرقم المرجعي',
};
