/*
 * Latvian texts for a queue of orders, from in preparation through ready to handed over.
 */
import type { FinishedTranslation } from '../key';

/**
 * hideReadyOrdersOlderThan ends in the word for "after" and reads as unfinished without a time
 * behind it.
 */
export const qds: FinishedTranslation['qds'] = {
  title: 'Rinda',
  inProgress: 'Gatavo',
  readyForPickup: 'Var saņemt',
  markReady: 'Gatavs',
  handedOver: 'Izsniegts',
  backToInProgress: 'Nav gatavs',
  noOrders: 'Nav pasūtījumu',
  revert: 'Atsaukt',
  settings: 'Rindas iestatījumi',
  hideReadyOrdersOlderThan: 'Paslēpt gatavos pasūtījumus pēc',
  configUpdateFailed: 'Neizdevās saglabāt iestatījumu. Mēģiniet vēlreiz.',
};
