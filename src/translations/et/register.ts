/*
 * Estonian labels for the contact details a business sends to ask for a quote.
 */
import type { FinishedTranslation } from '../key';

export const register: FinishedTranslation['register'] = {
  companyName: 'Ettevõtte nimi',
  companyType: 'Tegevusala',
  contactPerson: 'Kontaktisik',
  phoneNumber: 'Telefon',
  email: 'Meiliaadress',
  comments: 'Kommentaarid',
  send: 'Saada',
  quote: 'Küsi pakkumist',
};
