export const voiding = {
  voidInvoice: 'Void invoice',
  errInvoiceHasPayments: 'Err invoice has payments',
  errTempBillPrinted: 'Err temp bill printed',
  confirmVoiding: 'Confirm voiding',
  voidComment: 'Void comment',
} as const;
