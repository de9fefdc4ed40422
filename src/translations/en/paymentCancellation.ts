export const paymentCancellation = {
  title: 'Title',
  cardPaymentTitle: 'Card payment title',
  cardTitle: 'Card title',
  modalTitle: 'Modal title',
  cancelSuccess: 'Cancel success',
  cancelFail: 'Cancel fail',
  paymentCancelConfirmation: 'Payment cancel confirmation %{invoiceNo} %{paymentSum}',
  offlineError: 'Offline error',
} as const;
