/*
 * Russian labels for a form in which a company leaves its contacts and asks for an offer.
 */
import type { FinishedTranslation } from '../key';

export const register: FinishedTranslation['register'] = {
  companyName: 'Название компании',
  companyType: 'Вид деятельности',
  contactPerson: 'Контактное лицо',
  phoneNumber: 'Телефон',
  email: 'Эл. почта',
  comments: 'Комментарии',
  send: 'Отправить',
  quote: 'Запросить предложение',
};
