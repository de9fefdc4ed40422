/**
 * Texts for reversing a payment, from the question with sum and invoice number to the outcome.
 * cancelFail asks for a check first, because the money may have gone back despite the failure.
 */
export const paymentCancellation = {
  title: 'Reverse payment',
  cardPaymentTitle: 'Reverse card payment',
  cardTitle: 'Reverse payment',
  modalTitle: 'Reverse payment',
  cancelSuccess: 'Payment reversed',
  cancelFail: 'The payment could not be reversed. Check whether the money went back before you try again.',
  paymentCancelConfirmation: 'Reverse the payment of %{paymentSum} on invoice %{invoiceNo}?',
  offlineError: 'Payments cannot be reversed offline',
} as const;
