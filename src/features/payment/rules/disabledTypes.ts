import { ClientCardUseType, PaymentTypeId } from '@/core/constants/enums';
import type { ClientCard } from '@/features/clients/types';
import { paymentFacts } from '@/features/paymentTypes/facts';
import type { UserRights } from '@/features/users/types';

export interface TypeFacts {
  chosenType: number | null;
  /** What is left to pay; below 0 it goes back to the guest. */
  toPay: number;
  isOnline: boolean;
  rights: UserRights;
  roomChargePending: boolean;
  gifto: { paymentTypeId: number; isAttemptUnconfirmed: boolean } | null | undefined;
  hasCardTerminal: boolean;
  /** A reader that asks the office about each card. */
  hasCardReader: boolean;
  /** Of the bill. */
  clientCardId: number | null;
  transferClientId: number | null;
  selectedClient: ClientCard | null;
  /** The selected client has bonus money that may be spent. */
  hasBonus: boolean;
}

/** Only a right that was taken away keeps somebody from taking money. */
const isForbidden = (rights: UserRights, name: string): boolean => rights[name] === false;

/** The bill's client is at hand, and their card isn't made for this. Any other client can still be looked for. */
function isCardUnfit(paymentTypeId: number, { selectedClient, clientCardId, hasBonus }: TypeFacts): boolean {
  if (!selectedClient || selectedClient.clientCardId !== clientCardId) return false;
  const { cardUseType, clientLoyaltyDiscounts } = selectedClient;
  if (paymentTypeId === PaymentTypeId.bonusPayment) return !hasBonus;
  if (paymentTypeId === PaymentTypeId.creditCard) return cardUseType !== ClientCardUseType.CreditCard;
  return cardUseType !== ClientCardUseType.DiscountPayCard || !clientLoyaltyDiscounts?.length;
}

/** Whether a way to pay can't be chosen now. */
export function isPaymentTypeDisabled(paymentTypeId: number, facts: TypeFacts): boolean {
  const { gifto, rights, toPay, isOnline } = facts;
  const isGifto = paymentTypeId === gifto?.paymentTypeId;
  if (facts.roomChargePending || (gifto?.isAttemptUnconfirmed && !isGifto)) return true;
  // A bill that is paid already ends with a cash payment of nothing.
  if (paymentTypeId === PaymentTypeId.cash) return isForbidden(rights, 'CashPayment');
  if (toPay === 0 || paymentTypeId === facts.chosenType) return true;
  if (isGifto) return !gifto.isAttemptUnconfirmed && (!isOnline || toPay <= 0);
  if (paymentTypeId === PaymentTypeId.emv) {
    const isOutOfReach = !facts.hasCardTerminal || (facts.hasCardReader && !isOnline);
    return isOutOfReach || toPay <= 0 || isForbidden(rights, 'EmvBankcardPayment');
  }
  if (paymentFacts(paymentTypeId).isClientCard) return !isOnline || isCardUnfit(paymentTypeId, facts);
  if (paymentTypeId === PaymentTypeId.bankTransfer) return !!facts.clientCardId && !facts.transferClientId;
  return paymentTypeId === PaymentTypeId.fakeEmv && isForbidden(rights, 'EmvBankcardPayment');
}
