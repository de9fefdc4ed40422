export const receipts = {
  time: 'Time',
  sum: 'Sum',
  turnover: 'Turnover',
  selectTempBillClients: 'Select temp bill clients',
  selectAllClients: 'Select all clients',
  voidInvCount: 'Void inv count',
  voidInvSum: 'Void inv sum',
  createTempBills: 'Create temp bills',
} as const;
