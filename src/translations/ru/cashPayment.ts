import type { Translation } from '../key';

export const cashPayment: Translation['cashPayment'] = {
  title: 'Наличные',
  titleShort: 'Наличные',
  currencies: 'Валюты',
  manual: 'Другая сумма',
  sum: 'Сумма',
  returnPayment: 'Сдача',
  morePayment: 'Осталось оплатить',
  paid: 'Оплачено',
  confirm: 'Подтвердить',
  complete: 'Завершить',
  close: 'Закрыть',
};
