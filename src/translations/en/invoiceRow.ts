export const invoiceRow = {
  selectedRowsBulkActions: 'Selected rows',
  bulkChangeClient: 'Change guest',
  bulkChangeCourse: 'Change course',
} as const;
