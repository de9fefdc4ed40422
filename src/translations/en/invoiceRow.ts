/**
 * English texts for changing the guest or course of several rows at once, and for passing wishes
 * to cooks who already have the order.
 */
export const invoiceRow = {
  selectedRowsBulkActions: 'Selected rows',
  bulkChangeClient: 'Change guest',
  bulkChangeCourse: 'Change course',
  tellTheCooks: 'Tell the cooks: %{wishes} (%{product}, %{place}). They already have the order.',
} as const;
