/*
 * Latvian texts for paying in cash, where returnPayment is the change to give and morePayment the
 * sum still due.
 */
import type { FinishedTranslation } from '../key';

export const cashPayment: FinishedTranslation['cashPayment'] = {
  title: 'Skaidra nauda',
  titleShort: 'Skaidrā',
  currencies: 'Valūtas',
  manual: 'Cita summa',
  sum: 'Summa',
  returnPayment: 'Izdot',
  morePayment: 'Vēl jāmaksā',
  paid: 'Samaksāts',
  confirm: 'Apstiprināt',
  complete: 'Pabeigt',
  close: 'Aizvērt',
};
