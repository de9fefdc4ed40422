export const invoiceRow = {
  selectedRowsBulkActions: 'Selected rows bulk actions',
  bulkChangeClient: 'Bulk change client',
  bulkChangeCourse: 'Bulk change course',
} as const;
