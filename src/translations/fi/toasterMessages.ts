/*
 * Finnish notices that deleting a row succeeded or failed.
 */
import type { FinishedTranslation } from '../key';

export const toasterMessages: FinishedTranslation['toasterMessages'] = {
  rowDeletedSuccess: 'Rivi poistettu',
  rowDeletedFail: 'Riviä ei voitu poistaa. Yritä uudelleen.',
};
