export const clientPayment = {
  bonusTitle: 'Bonus money',
  creditCardTitle: 'Client account',
  discountPayCardTitle: 'Client card',
  bankTransferTitle: 'Bank transfer',
  noClientCard: 'Choose a client card first',
  notEnoughBalance: 'There is not enough money on the client card. It can pay %{maxSum} at most.',
  paymentTooLarge: 'The amount is larger than what is left to pay',
  paymentCantBeNegativeOrZero: 'Enter an amount above 0',
} as const;
