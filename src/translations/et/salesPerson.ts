/*
 * Estonian texts for choosing a salesperson, with users of other sales locations on request.
 */
import type { FinishedTranslation } from '../key';

export const salesPerson: FinishedTranslation['salesPerson'] = {
  title: 'Müüja',
  search: 'Otsi kasutajat',
  showOtherSalePoints: 'Näita teiste müügikohtade kasutajaid',
  noUsers: 'Kasutajaid ei leitud',
};
