export const offline = {
  buttonTitle: 'Unsent changes',
  title: 'Changes that could not be sent',
  editAction: 'Edit change',
  noFailingActions: 'Nothing has failed',
  confirmDelete: 'Delete this change? The back office will never get it.',
  missingNetworkNotification: 'This needs a network connection',
} as const;
