/**
 * English wording for crediting an invoice: which rows, how many, for what reason, and how the
 * money goes back. The refusals differ in what helps: an invoice of another sale point can be
 * credited there, while a credit invoice or a fully credited one cannot be credited again.
 */
export const creditInvoice = {
  creditInvoiceTitle: 'Credit invoice',
  cannotCredit: 'A credit invoice cannot be credited',
  validationError: 'This invoice cannot be credited',
  salepointNotAllowed: 'This invoice belongs to another sale point. Credit it there.',
  rowsCredited: 'All rows of this invoice have already been credited',
  selectAll: 'Select all',
  enterReturnReasonForProduct: 'Return reason: %{productName}',
  returnReasonQuick: 'Common reasons',
  returnReason: 'Return reason',
  specifyReason: 'Enter a reason',
  invoiceCardPaymentReversal: 'Return %{paymentSum} to the card?',
  invoiceCardPaymentReversalFailedTitle:
    'The money could not be returned to the card. Credit with another payment type?',
  returnAmount: 'Quantity to return',
  quickOptions: 'Quick choice',
  creditLastInvoice: 'Credit last invoice',
  creditInvoice: 'Credit invoice',
} as const;
