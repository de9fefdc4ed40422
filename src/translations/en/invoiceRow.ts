export const invoiceRow = {
  selectedRowsBulkActions: 'Selected rows',
  bulkChangeClient: 'Change guest',
  bulkChangeCourse: 'Change course',
  tellTheCooks: 'The kitchen already has %{product} (%{place}). Tell the cooks: %{wishes}',
} as const;
