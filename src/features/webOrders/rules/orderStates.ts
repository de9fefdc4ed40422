/** Where a web order stands. The numbers are the back office's. */
export const WebOrderDeliveryStatus = {
  new: 0,
  inProgress: 1,
  /** Picked up, or brought by the shop's own courier. */
  ready: 2,
  declined: 3,
  /** Accepted, and waits for its time. */
  preOrder: 11,
  waitingForPickUp: 12,
  /** With the shop's own courier. */
  inDelivery: 13,
} as const;

/** When the paid bill of a web order closes by itself. */
export const WebOrderInvoiceCloseTriggerType = { never: 0, onConfirm: 1, onPickedUp: 2, onReady: 3 } as const;

/** Which new orders are accepted by themselves, beside those that ask for it. */
export const WebOrderAutoAcceptConf = { never: 0, fullyPaid: 1, all: 2 } as const;

export const WebOrderSortingBasis = { byReadyAsc: 0, byReadyDesc: 1, byArrivalAsc: 2, byArrivalDesc: 3 } as const;

export const WebOrdersViewType = { List: 0, Columns: 1 } as const;
