/*
 * Latvian texts for a till that cannot start and a guest display that fails to open; diskFull asks
 * to free space and start again.
 */
import type { FinishedTranslation } from '../key';

export const desktop: FinishedTranslation['desktop'] = {
  cannotStart: 'Kasi nevar palaist',
  diskFull: 'Disks ir pilns. Atbrīvojiet vietu un palaidiet kasi vēlreiz.',
  diskReadOnly: 'Diskā nevar ierakstīt datus',
  guestDisplayTitle: 'Klienta ekrāna kļūda',
  guestDisplayFailed: 'Neizdevās atvērt klienta ekrānu. Palaidiet kasi vēlreiz.',
  errorCode: 'Kļūdas kods',
};
