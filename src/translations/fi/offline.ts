/*
 * Finnish texts for changes that failed to go through; confirmDelete warns that the back office
 * will never receive a deleted one.
 */
import type { FinishedTranslation } from '../key';

export const offline: FinishedTranslation['offline'] = {
  buttonTitle: 'Epäonnistuneet muutokset',
  title: 'Epäonnistuneet muutokset',
  editAction: 'Muokkaa muutosta',
  noFailingActions: 'Ei epäonnistuneita muutoksia',
  confirmDelete: 'Poistetaanko muutos? Taustajärjestelmä ei saa sitä koskaan.',
  missingNetworkNotification: 'Tähän tarvitaan verkkoyhteys',
};
