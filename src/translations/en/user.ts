/**
 * Texts for resetting invoices by hand. The question warns that unsent changes to invoices and
 * rows are lost.
 */
export const user = {
  manualResetTitle: 'Are you sure you want to reset invoices?',
  manualResetContent: 'You will lose all unsent changes to invoices and invoice rows',
  confirmManualReset: 'Yes, reset',
  denyManualReset: 'No',
  resetButton: 'Reset invoices',
  resetDone: 'Invoices have been reset',
} as const;
