export const qds = {
  title: 'Title',
  inProgress: 'In progress',
  readyForPickup: 'Ready for pickup',
  markReady: 'Mark ready',
  handedOver: 'Handed over',
  backToInProgress: 'Back to in progress',
  noOrders: 'No orders',
  revert: 'Revert',
  settings: 'Settings',
  hideReadyOrdersOlderThan: 'Hide ready orders older than',
  configUpdateFailed: 'Config update failed',
} as const;
