/*
 * Latvian messages for a row that was deleted or could not be.
 */
import type { FinishedTranslation } from '../key';

export const toasterMessages: FinishedTranslation['toasterMessages'] = {
  rowDeletedSuccess: 'Pozīcija dzēsta',
  rowDeletedFail: 'Neizdevās dzēst pozīciju. Mēģiniet vēlreiz.',
};
