/*
 * Estonian texts for paying with bonus money, a client account, a client card or a bank transfer.
 */
import type { FinishedTranslation } from '../key';

/**
 * creditCardTitle reads 'Kliendikonto', a client account, not a bank card. The sum must be above
 * zero and no larger than what is left to pay.
 */
export const clientPayment: FinishedTranslation['clientPayment'] = {
  bonusTitle: 'Boonusraha',
  creditCardTitle: 'Kliendikonto',
  discountPayCardTitle: 'Kliendikaart',
  bankTransferTitle: 'Ülekanne',
  noClientCard: 'Vali enne kliendikaart',
  noCompany: 'Vali enne äriklient',
  notEnoughBalance: 'Kliendikaardil pole piisavalt raha. Kasutada saab: %{maxSum}',
  paymentTooLarge: 'Summa on suurem kui maksta jäänud summa',
  paymentCantBeNegativeOrZero: 'Sisesta nullist suurem summa',
};
