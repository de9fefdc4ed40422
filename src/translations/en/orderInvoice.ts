export const orderInvoice = {
  sendOrderToAnotherSharedSpace: 'Send order to another shared space',
  deliveryAddress: 'Delivery address',
  deliveryInfo: 'Delivery info',
  deliveryTime: 'Delivery time',
  deliveryTimeAsap: 'Delivery time asap',
  deliveryTimeCustom: 'Delivery time custom',
  takeaway: 'Takeaway',
  delivery: 'Delivery',
  sharedSpaces: 'Shared spaces',
  noSharedSpaces: 'No shared spaces',
  selfDelivery: 'Self delivery',
} as const;
