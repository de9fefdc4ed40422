/*
 * Finnish words for general buttons. The wording of tryAgain also stands in quotes inside hotelPay
 * and hotellinx messages, so keep them alike.
 */
import type { FinishedTranslation } from '../key';

export const button: FinishedTranslation['button'] = {
  yes: 'Kyllä',
  no: 'Ei',
  confirm: 'Vahvista',
  cancel: 'Peruuta',
  save: 'Tallenna',
  edit: 'Muokkaa',
  back: 'Takaisin',
  close: 'Sulje',
  next: 'Seuraava',
  clearAll: 'Tyhjennä kaikki',
  apply: 'Käytä',
  delete: 'Poista',
  show: 'Näytä',
  hide: 'Piilota',
  continue: 'Jatka',
  add: 'Lisää',
  tryAgain: 'Yritä uudelleen',
  backspace: 'Poista viimeinen merkki',
  keyboard: 'Näppäimistö',
};
