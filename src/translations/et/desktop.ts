/*
 * Estonian texts for a POS that cannot start and a guest display that does not open.
 */
import type { FinishedTranslation } from '../key';

/**
 * A full disk comes with advice to free space and restart; a read-only one is just named.
 */
export const desktop: FinishedTranslation['desktop'] = {
  cannotStart: 'Kassa ei käivitu',
  diskFull: 'Ketas on täis. Vabasta ruumi ja käivita kassa uuesti.',
  diskReadOnly: 'Kettale ei saa kirjutada',
  guestDisplayTitle: 'Kliendiekraani viga',
  guestDisplayFailed: 'Kliendiekraani ei õnnestunud avada. Käivita kassa uuesti.',
  errorCode: 'Veakood',
};
