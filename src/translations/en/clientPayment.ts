export const clientPayment = {
  bonusTitle: 'Bonus title',
  creditCardTitle: 'Credit card title',
  discountPayCardTitle: 'Discount pay card title',
  bankTransferTitle: 'Bank transfer title',
  notEnoughBalance: 'Not enough balance %{maxSum}',
  paymentTooLarge: 'Payment too large',
  paymentCantBeNegativeOrZero: 'Payment cant be negative or zero',
} as const;
