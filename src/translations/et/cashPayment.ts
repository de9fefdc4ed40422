/*
 * Estonian texts for cash payment: the sum received, what is still to pay and the money to give
 * back.
 */
import type { FinishedTranslation } from '../key';

/**
 * 'Sularaha' is short enough to serve as both title and titleShort.
 */
export const cashPayment: FinishedTranslation['cashPayment'] = {
  title: 'Sularaha',
  titleShort: 'Sularaha',
  currencies: 'Valuutad',
  manual: 'Muu summa',
  sum: 'Summa',
  returnPayment: 'Raha tagasi',
  morePayment: 'Veel tasuda',
  paid: 'Saadud',
  confirm: 'Kinnita',
  complete: 'Lõpeta',
  close: 'Sulge',
};
