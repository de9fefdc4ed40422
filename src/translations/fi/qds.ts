/*
 * Finnish texts for the order queue, from in preparation through ready to handed over, and back.
 * hideReadyOrdersOlderThan is worded the other way round, as how long a ready order stays visible.
 */
import type { FinishedTranslation } from '../key';

export const qds: FinishedTranslation['qds'] = {
  title: 'Jono',
  inProgress: 'Valmisteilla',
  readyForPickup: 'Noudettavissa',
  markReady: 'Valmis',
  handedOver: 'Luovutettu',
  backToInProgress: 'Ei valmis',
  noOrders: 'Ei tilauksia',
  revert: 'Kumoa',
  settings: 'Jonon asetukset',
  hideReadyOrdersOlderThan: 'Valmis tilaus näkyy',
  configUpdateFailed: 'Asetusta ei voitu tallentaa. Yritä uudelleen.',
};
