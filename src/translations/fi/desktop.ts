/*
 * Finnish texts for desktop failures: a till that can't start, a full or read-only disk, or a
 * guest display that won't open.
 */
import type { FinishedTranslation } from '../key';

export const desktop: FinishedTranslation['desktop'] = {
  cannotStart: 'Kassa ei käynnisty',
  diskFull: 'Levy on täynnä. Vapauta tilaa ja käynnistä kassa uudelleen.',
  diskReadOnly: 'Levylle ei voi kirjoittaa',
  guestDisplayTitle: 'Asiakasnäytön virhe',
  guestDisplayFailed: 'Asiakasnäyttöä ei voitu avata. Käynnistä kassa uudelleen.',
  errorCode: 'Virhekoodi',
};
