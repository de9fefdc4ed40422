/*
 * Arabic wording for a form in which a company leaves its contact details and asks for a quote.
 */
import type { FinishedTranslation } from '../key';

export const register: FinishedTranslation['register'] = {
  companyName: 'اسم الشركة',
  companyType: 'نوع النشاط',
  contactPerson: 'الشخص المسؤول',
  phoneNumber: 'الهاتف',
  email: 'البريد الإلكتروني',
  comments: 'ملاحظات',
  send: 'إرسال',
  quote: 'طلب عرض سعر',
};
