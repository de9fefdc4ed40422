/*
 * Latvian labels for a form with company and contact details, used to ask for a quote.
 */
import type { FinishedTranslation } from '../key';

export const register: FinishedTranslation['register'] = {
  companyName: 'Uzņēmuma nosaukums',
  companyType: 'Darbības joma',
  contactPerson: 'Kontaktpersona',
  phoneNumber: 'Tālrunis',
  email: 'E-pasts',
  comments: 'Komentāri',
  send: 'Nosūtīt',
  quote: 'Pieprasīt piedāvājumu',
};
