/**
 * English wording for paying with a client's money or account, and for refusals: no client chosen,
 * too little balance, an amount too large or not above 0.
 */
export const clientPayment = {
  bonusTitle: 'Bonus money',
  creditCardTitle: 'Client account',
  discountPayCardTitle: 'Client card',
  bankTransferTitle: 'Bank transfer',
  noClientCard: 'Choose a client card first',
  noCompany: 'Choose a business client first',
  notEnoughBalance: 'Not enough money on the client card. Available: %{maxSum}',
  paymentTooLarge: 'The amount is larger than what is left to pay',
  paymentCantBeNegativeOrZero: 'Enter an amount above 0',
} as const;
