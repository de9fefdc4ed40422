/*
 * Finnish labels for a contact form: company, line of business, contact details, comments and a
 * request for a quote.
 */
import type { FinishedTranslation } from '../key';

export const register: FinishedTranslation['register'] = {
  companyName: 'Yrityksen nimi',
  companyType: 'Toimiala',
  contactPerson: 'Yhteyshenkilö',
  phoneNumber: 'Puhelin',
  email: 'Sähköposti',
  comments: 'Kommentit',
  send: 'Lähetä',
  quote: 'Pyydä tarjous',
};
