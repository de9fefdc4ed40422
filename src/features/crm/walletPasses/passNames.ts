import { WalletPassType } from '@/features/clients/operations/walletPasses';
import type { PlainTranslationKey } from '@/translations/key';
import { translate } from '@/translations/translate';

const templateTranslations = new Map<number, PlainTranslationKey>([
  [WalletPassType.loyalty, 'labels.clients.loyaltyCard'],
  [WalletPassType.gymMembership, 'labels.clients.gymMembershipCard'],
  [WalletPassType.giftCard, 'labels.giftCard'],
]);

/** What a kind of pass is called; one that is new to the till has only its number. */
export function passName(passType: number, unknown = `${passType}`): string {
  const name = templateTranslations.get(passType);
  return name ? translate(name) : unknown;
}
