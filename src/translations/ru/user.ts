/*
 * Russian texts for resetting the invoices. The question warns that changes not yet sent are lost.
 */
import type { FinishedTranslation } from '../key';

export const user: FinishedTranslation['user'] = {
  manualResetTitle: 'Точно сбросить счета?',
  manualResetContent: 'Все неотправленные изменения счетов и их позиций пропадут',
  confirmManualReset: 'Да, сбросить',
  denyManualReset: 'Нет',
  resetButton: 'Сбросить счета',
  resetDone: 'Счета сброшены',
};
