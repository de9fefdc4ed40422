/**
 * Texts for choosing which guests get temporary invoices, and for turnover and voided totals.
 */
export const receipts = {
  time: 'Time',
  sum: 'Amount',
  turnover: 'Turnover',
  selectTempBillClients: 'Choose guests',
  selectAllClients: 'All guests',
  voidInvCount: 'Voided invoices',
  voidInvSum: 'Voided amount',
  createTempBills: 'Print temporary invoices',
} as const;
