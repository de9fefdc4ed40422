export const user = {
  manualResetTitle: 'Manual reset title',
  manualResetContent: 'Manual reset content',
  confirmManualReset: 'Confirm manual reset',
  denyManualReset: 'Deny manual reset',
  resetButton: 'Reset button',
  resetDone: 'Reset done',
} as const;
