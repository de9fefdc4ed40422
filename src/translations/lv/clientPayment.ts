/*
 * Latvian texts for paying with a client's bonus money, account or card, or by bank transfer.
 */
import type { FinishedTranslation } from '../key';

/**
 * creditCardTitle means the client's account, not a bank card. %{maxSum} is the balance that
 * notEnoughBalance reports as available.
 */
export const clientPayment: FinishedTranslation['clientPayment'] = {
  bonusTitle: 'Bonusa nauda',
  creditCardTitle: 'Klienta konts',
  discountPayCardTitle: 'Klienta karte',
  bankTransferTitle: 'Pārskaitījums',
  noClientCard: 'Vispirms izvēlieties klienta karti',
  noCompany: 'Vispirms izvēlieties uzņēmumu',
  notEnoughBalance: 'Klienta kartē nepietiek naudas. Pieejams: %{maxSum}',
  paymentTooLarge: 'Summa ir lielāka par to, kas vēl jāmaksā',
  paymentCantBeNegativeOrZero: 'Ievadiet summu, kas lielāka par 0',
};
