/*
 * Reads the kinds of wallet pass on offer whenever the till is online, leaves out gift cards, and
 * settles the choice itself unless there are several.
 */
import { useEffect, useState } from 'react';
import { addPosErrorLog } from '@/core/log/appLogger';
import { useSelector } from '@/core/store/hooks';
import { getWalletPassTemplates, WalletPassType } from '@/features/clients/operations/walletPasses';

/** The kinds of pass that a client can get, and the one to send. Without a choice it is chosen already. */
export function usePassTypes() {
  const isOnline = useSelector((state) => state.offline.online);
  const [types, setTypes] = useState<readonly number[]>([]);
  const [chosen, choose] = useState<number | null>(null);
  useEffect(() => {
    let isOver = false;
    // Fills in loyalty only where nothing is chosen yet, so losing the connection does not undo a
    // choice.
    const chooseUsual = () => choose((held) => held ?? WalletPassType.loyalty);
    if (!isOnline) {
      chooseUsual();
      return undefined;
    }
    getWalletPassTemplates().then(
      (templates) => {
        if (isOver) return;
        const found = templates.map(({ passType }) => passType).filter((type) => type !== WalletPassType.giftCard);
        setTypes(found);
        // One kind is taken at once, none means loyalty, and two or more leave `chosen` as it is,
        // at first null.
        if (found.length <= 1) choose(found[0] ?? WalletPassType.loyalty);
      },
      (error) => {
        void addPosErrorLog(`The kinds of wallet pass were not read: ${error}`);
        if (!isOver) chooseUsual();
      },
    );
    return () => {
      isOver = true;
    };
  }, [isOnline]);
  return { types, chosen, choose };
}
