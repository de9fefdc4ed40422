export const offline = {
  buttonTitle: 'Button title',
  title: 'Title',
  editAction: 'Edit action',
  noFailingActions: 'No failing actions',
  confirmDelete: 'Confirm delete',
  missingNetworkNotification: 'Missing network notification',
} as const;
