/**
 * Texts for a queue in which an order goes from in preparation to ready for pick-up to handed
 * over. backToInProgress takes a ready order one step back.
 */
export const qds = {
  title: 'Queue',
  inProgress: 'In preparation',
  readyForPickup: 'Ready for pick-up',
  markReady: 'Ready',
  handedOver: 'Handed over',
  backToInProgress: 'Not ready',
  noOrders: 'No orders',
  revert: 'Undo',
  settings: 'Queue settings',
  hideReadyOrdersOlderThan: 'Hide ready orders after',
  configUpdateFailed: 'The setting could not be saved. Try again.',
} as const;
