/*
 * Latvian texts for resetting invoices; manualResetContent warns that unsent changes to invoices
 * and their rows will be lost.
 */
import type { FinishedTranslation } from '../key';

export const user: FinishedTranslation['user'] = {
  manualResetTitle: 'Vai tiešām atiestatīt rēķinus?',
  manualResetContent: 'Zudīs visas nenosūtītās rēķinu un to pozīciju izmaiņas',
  confirmManualReset: 'Jā, atiestatīt',
  denyManualReset: 'Nē',
  resetButton: 'Atiestatīt rēķinus',
  resetDone: 'Rēķini atiestatīti',
};
