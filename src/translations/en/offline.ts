/**
 * Texts for changes that failed. confirmDelete warns that the back office never gets a deleted
 * one.
 */
export const offline = {
  buttonTitle: 'Failed changes',
  title: 'Failed changes',
  editAction: 'Edit change',
  noFailingActions: 'No failed changes',
  confirmDelete: 'Delete this change? The back office will never get it.',
  missingNetworkNotification: 'This needs a network connection',
} as const;
