/**
 * English wording for paying in cash: amount, currencies, change and what is still owed.
 */
export const cashPayment = {
  title: 'Cash',
  titleShort: 'Cash',
  currencies: 'Currencies',
  manual: 'Other amount',
  sum: 'Amount',
  returnPayment: 'Change',
  morePayment: 'Still to pay',
  paid: 'Paid',
  confirm: 'Confirm',
  complete: 'Finish',
  close: 'Close',
} as const;
