/**
 * Texts for sending an order out as takeaway or delivery, with its address and time, or to another
 * shared space. The time is either as soon as possible or a chosen one.
 */
export const orderInvoice = {
  sendOrderToAnotherSharedSpace: 'Send to another shared space',
  deliveryAddress: 'Delivery address',
  deliveryInfo: 'Delivery details',
  deliveryTime: 'Delivery time',
  deliveryTimeAsap: 'As soon as possible',
  deliveryTimeCustom: 'Other time',
  takeaway: 'Takeaway',
  delivery: 'Delivery',
  sharedSpaces: 'Shared spaces',
  noSharedSpaces: 'No shared spaces',
  selfDelivery: 'Own delivery',
} as const;
