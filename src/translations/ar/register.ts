import type { Translation } from '../key';

export const register: Translation['register'] = {
  companyName: 'اسم الشركة',
  companyType: 'نوع النشاط',
  contactPerson: 'الشخص المسؤول',
  phoneNumber: 'الهاتف',
  email: 'البريد الإلكتروني',
  comments: 'ملاحظات',
  send: 'إرسال',
  quote: 'طلب عرض سعر',
};
