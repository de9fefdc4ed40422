/*
 * Arabic wording for takeaway and delivery details and for sending an order to another shared
 * space.
 */
import type { FinishedTranslation } from '../key';

/**
 * deliveryTimeAsap and deliveryTimeCustom are the alternatives under deliveryTime.
 */
export const orderInvoice: FinishedTranslation['orderInvoice'] = {
  sendOrderToAnotherSharedSpace: 'إرسال إلى مساحة مشتركة أخرى',
  deliveryAddress: 'عنوان التوصيل',
  deliveryInfo: 'تفاصيل التوصيل',
  deliveryTime: 'وقت التوصيل',
  deliveryTimeAsap: 'في أقرب وقت',
  deliveryTimeCustom: 'وقت آخر',
  takeaway: 'سفري',
  delivery: 'توصيل',
  sharedSpaces: 'المساحات المشتركة',
  noSharedSpaces: 'لا توجد مساحات مشتركة',
  selfDelivery: 'توصيل ذاتي',
};
