/**
 * Texts for voiding an invoice. Payments have to be reversed first, and a printed temporary
 * invoice calls for a manager.
 */
export const voiding = {
  voidInvoice: 'Void invoice',
  errInvoiceHasPayments: 'Reverse the payments before you void this invoice',
  errTempBillPrinted: 'A temporary invoice has been printed. Ask a manager to void this invoice.',
  confirmVoiding: 'Void this invoice?',
  voidComment: 'Reason',
} as const;
