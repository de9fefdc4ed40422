/*
 * Tells which kinds of gift card the shop can handle, from its active modules and, for sending to
 * a phone, from a lookup of wallet pass templates. The lookup runs only when the digital and
 * numbered modules are both active and the till is online; it runs again when either condition
 * changes.
 */
import { useEffect, useState } from 'react';
import { ModuleId } from '@/core/constants/moduleIds';
import { addPosErrorLog } from '@/core/log/appLogger';
import { useSelector } from '@/core/store/hooks';
import { getWalletPassTemplates, WalletPassType } from '@/features/clients/operations/walletPasses';
import { isModuleActive } from '@/features/config/selectors';

interface GiftCardKinds {
  isSimple: boolean;
  isNumbered: boolean;
  /** Some can go to a phone; null while nobody knows. */
  isSendable: boolean | null;
}

const hasGiftCardTemplate = async (): Promise<boolean> => {
  const templates = await getWalletPassTemplates();
  return templates.some(({ passType }) => passType === WalletPassType.giftCard);
};

/** Which gift cards the shop deals with. */
export function useGiftCardKinds(): GiftCardKinds {
  const isSimple = useSelector((state) => isModuleActive(state, ModuleId.giftCards));
  const isNumbered = useSelector((state) => isModuleActive(state, ModuleId.giftCardsPlus));
  // The hook is called before the test of isNumbered, because a hook behind && would be skipped on
  // some renders.
  const isDigital = useSelector((state) => isModuleActive(state, ModuleId.digitalGiftCards)) && isNumbered;
  const isOnline = useSelector((state) => state.offline.online);
  const [hasTemplate, setHasTemplate] = useState<boolean | null>(null);
  useEffect(() => {
    if (!isDigital) return undefined;
    if (!isOnline) {
      // Offline the templates cannot be asked for. An earlier answer is kept, and without one
      // sending is assumed possible, so that the dialog does not wait on its spinner.
      setHasTemplate((known) => known ?? true);
      return undefined;
    }
    // Belongs to this run of the effect. An answer that arrives after the cleanup is dropped and
    // cannot overwrite a newer one.
    let isOver = false;
    hasGiftCardTemplate()
      .catch((error) => {
        // A failed lookup is logged and counts as no template, so the state still leaves null.
        void addPosErrorLog(`The templates of gift cards for phones are not known: ${error}`);
        return false;
      })
      .then((isThere) => isOver || setHasTemplate(isThere));
    return () => {
      isOver = true;
    };
  }, [isDigital, isOnline]);
  // False at once when digital cards are off. When they are on, null passes through until the
  // lookup or the offline assumption settles it.
  return { isSimple, isNumbered, isSendable: isDigital && hasTemplate };
}
