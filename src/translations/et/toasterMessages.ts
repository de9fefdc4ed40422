/*
 * Estonian messages for a row that was deleted or could not be.
 */
import type { FinishedTranslation } from '../key';

export const toasterMessages: FinishedTranslation['toasterMessages'] = {
  rowDeletedSuccess: 'Rida kustutatud',
  rowDeletedFail: 'Rida ei õnnestunud kustutada. Proovi uuesti.',
};
