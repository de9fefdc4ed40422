/** Whether the staff at the display has dealt with a row. */
export const ORDER_VIEW_STATUS = { UNSEEN: 0, SEEN: 1, SEEN_AND_REMOVED: 2 } as const;

/** How far the kitchen is with a row. Several of the shop's own statuses may come to the same. */
export const ORDER_STATUS_GROUP = {
  NEW: 0,
  CANCELED: 1,
  IN_PROCESS: 2,
  ON_HOLD: 3,
  REFUSED: 4,
  READY: 5,
  HANDED_OVER: 6,
} as const;

export const GroupBy = { InvoiceNo: 'invoiceNo', MealCourse: 'mealCourse', TableId: 'tableId', None: 'none' } as const;
