export const cashPayment = {
  title: 'Title',
  titleShort: 'Title short',
  currencies: 'Currencies',
  manual: 'Manual',
  sum: 'Sum',
  returnPayment: 'Return payment',
  morePayment: 'More payment',
  paid: 'Paid',
  confirm: 'Confirm',
  complete: 'Complete',
  close: 'Close',
} as const;
