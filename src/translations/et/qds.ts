/*
 * Estonian texts for the queue of orders being prepared and waiting for pick-up.
 */
import type { FinishedTranslation } from '../key';

/**
 * hideReadyOrdersOlderThan asks how long to show ready orders, where the English asks when to hide
 * them; the same value answers both.
 */
export const qds: FinishedTranslation['qds'] = {
  title: 'Järjekord',
  inProgress: 'Valmimas',
  readyForPickup: 'Ootab järeletulemist',
  markReady: 'Valmis',
  handedOver: 'Üle antud',
  backToInProgress: 'Pole valmis',
  noOrders: 'Tellimusi pole',
  revert: 'Võta tagasi',
  settings: 'Järjekorra sätted',
  hideReadyOrdersOlderThan: 'Kui kaua näidata valmis tellimusi',
  configUpdateFailed: 'Sätet ei õnnestunud salvestada. Proovi uuesti.',
};
