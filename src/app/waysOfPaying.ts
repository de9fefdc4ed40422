import { tapToPay } from '@/features/cardPayments/tapToPay';
import { cardTerminal } from '@/features/cardPayments/wayOfPaying';
import { bonusPoints } from '@/features/clientPayments/points/wayOfPaying';
import { clientPayments } from '@/features/clientPayments/waysOfPaying';
import { everyPay } from '@/features/everyPay/wayOfPaying';
import { gifto } from '@/features/gifto/wayOfPaying';
import type { WayOfPaying } from '@/features/paymentTypes/waysOfPaying';
import { hotelPay } from '@/features/roomCharges/wayOfPaying';

/**
 * The ways of paying that need more than a sum. Two may claim one payment type, since the back office sets some of them:
 * then the first one takes it.
 */
export const waysOfPaying: readonly WayOfPaying[] = [
  cardTerminal,
  tapToPay,
  hotelPay,
  everyPay,
  gifto,
  bonusPoints,
  ...clientPayments,
];
