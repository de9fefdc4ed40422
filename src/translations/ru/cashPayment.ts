/*
 * Russian texts for paying in cash. title and titleShort are the same word here, as it is short
 * already.
 */
import type { FinishedTranslation } from '../key';

export const cashPayment: FinishedTranslation['cashPayment'] = {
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
