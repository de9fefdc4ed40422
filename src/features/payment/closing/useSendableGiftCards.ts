/*
 * Picks, from the gift cards just numbered, the voucher numbers whose product has a wallet pass
 * template that the back office lists. The templates are requested only when both modules are on,
 * the till is online and at least one card could use them. They are then kept in the hook's state,
 * and the result is worked out anew on each render.
 */
import { useEffect, useState } from 'react';
import { messageOf, statusOf } from '@/core/api/errors';
import { ModuleId } from '@/core/constants/moduleIds';
import { addPosLog } from '@/core/log/appLogger';
import { useSelector } from '@/core/store/hooks';
import { getGiftCardPassTemplateId } from '@/features/catalog/rules/attributes';
import { getWalletPassTemplates, WalletPassType } from '@/features/clients/operations/walletPasses';
import { isModuleActive } from '@/features/config/selectors';
import type { GiftCardNumbering } from './useGiftCards';

type Numbered = Pick<GiftCardNumbering, 'cards' | 'result'>;

/** The numbers that can go to a phone: the back office has a picture for their product. */
export function useSendableGiftCards({ cards, result }: Numbered): readonly string[] {
  const isOn = useSelector(
    (state) => isModuleActive(state, ModuleId.giftCardsPlus) && isModuleActive(state, ModuleId.digitalGiftCards),
  );
  const isOnline = useSelector((state) => state.offline.online);
  const attributes = useSelector((state) => state.products.productAttributes);
  const [templates, setTemplates] = useState<readonly number[] | null>(null);
  // A card drops out until it has both a number from this result and a template on its product.
  const candidates = cards.flatMap(({ key, product }) => {
    const voucherNo = result.numbers[key];
    const template = getGiftCardPassTemplateId(attributes, product.productId);
    return voucherNo && template ? [{ voucherNo, template }] : [];
  });
  // Null means not answered yet, an empty list means answered with nothing usable; only null lets
  // the request go out. Storing a list turns this false, which ends the asking.
  const isAsked = isOn && isOnline && candidates.length > 0 && templates === null;
  useEffect(() => {
    if (!isAsked) return undefined;
    // Set by the cleanup, so that a reply that comes after an unmount or a change of isAsked is
    // dropped.
    let isOver = false;
    getWalletPassTemplates().then(
      (found) => {
        const ofGiftCards = found.filter(({ passType }) => passType === WalletPassType.giftCard);
        if (!isOver) setTemplates(ofGiftCards.map(({ id }) => id));
      },
      (error) => {
        // An error with a status is an answer too: the empty list set below stops further
        // requests.
        void addPosLog(`useSendableGiftCards: WalletPasses/Templates failed ${statusOf(error) ?? messageOf(error)}`);
        // Without an answer it is asked again once the till is back online.
        if (!isOver && statusOf(error) !== undefined) setTemplates([]);
      },
    );
    return () => {
      isOver = true;
    };
  }, [isAsked]);
  // Before the templates are there, no candidate passes. With templates 4 and 7 listed, a card
  // with template 7 is kept and one with 9 is left out.
  return candidates.filter(({ template }) => templates?.includes(template)).map(({ voucherNo }) => voucherNo);
}
