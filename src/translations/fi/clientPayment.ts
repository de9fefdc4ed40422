/*
 * Finnish texts for paying by bonus money, customer account, customer card or bank transfer, with
 * the refusals: no card or company chosen, too little balance, or a sum that is too large or not
 * above 0.
 */
import type { FinishedTranslation } from '../key';

export const clientPayment: FinishedTranslation['clientPayment'] = {
  bonusTitle: 'Bonusraha',
  creditCardTitle: 'Asiakastili',
  discountPayCardTitle: 'Asiakaskortti',
  bankTransferTitle: 'Tilisiirto',
  noClientCard: 'Valitse ensin asiakaskortti',
  noCompany: 'Valitse ensin yritysasiakas',
  notEnoughBalance: 'Asiakaskortilla ei ole tarpeeksi rahaa. Käytettävissä: %{maxSum}',
  paymentTooLarge: 'Summa on suurempi kuin maksettavaa on jäljellä',
  paymentCantBeNegativeOrZero: 'Syötä summa, joka on yli 0',
};
