/*
 * Finnish texts for paying in cash: the sum, what is still owed, what was paid and the change.
 */
import type { FinishedTranslation } from '../key';

export const cashPayment: FinishedTranslation['cashPayment'] = {
  title: 'Käteinen',
  titleShort: 'Käteinen',
  currencies: 'Valuutat',
  manual: 'Muu summa',
  sum: 'Summa',
  returnPayment: 'Vaihtoraha',
  morePayment: 'Vielä maksettavaa',
  paid: 'Maksettu',
  confirm: 'Vahvista',
  complete: 'Valmis',
  close: 'Sulje',
};
