import { useRef, useState } from 'react';
import { addPosErrorLog } from '@/core/log/appLogger';
import { latest } from '@/core/utils/latest';
import { translate } from '@/translations/translate';
import { GiftCardRefusal } from './rules/GiftCardRefusal';

interface Outcome<Found> {
  found: Found | null;
  /** Why there is nothing to show. */
  message: string;
}

export interface NumberSearch<Found> extends Outcome<Found> {
  text: string;
  isSearching: boolean;
  /** Another number: what was found for the one before goes. */
  type: (text: string) => void;
  /** Looks for what was typed. */
  search: () => void;
  scan: (code: string) => void;
}

const nothing = { found: null, message: '' };

/**
 * Looks up a gift card by its number; only the answer to the latest number counts. `read` gives nothing when there is no
 * such card, and rejects with what the user should read, or without a text.
 */
export function useNumberSearch<Found>(
  read: (voucherNo: string) => Promise<Found | null>,
  onFound: (found: Found) => void = () => {},
): NumberSearch<Found> {
  const [searches] = useState(latest);
  const isRunning = useRef(false);
  const [text, setText] = useState('');
  const [isSearching, setSearching] = useState(false);
  const [outcome, setOutcome] = useState<Outcome<Found>>(nothing);

  const show = (searching: boolean, next: Outcome<Found> = nothing): void => {
    isRunning.current = searching;
    setSearching(searching);
    setOutcome(next);
  };
  const type = (typed: string): void => {
    searches();
    setText(typed);
    show(false);
  };
  const lookUp = async (voucherNo: string): Promise<void> => {
    if (!voucherNo) return;
    const isLatest = searches();
    setText(voucherNo);
    show(true);
    try {
      const found = await read(voucherNo);
      if (!isLatest()) return;
      if (found) onFound(found);
      show(false, { found, message: found ? '' : translate('labels.voucher.voucherNotFound') });
    } catch (error) {
      void addPosErrorLog(`A gift card was not looked up: ${error}`);
      const reason = error instanceof GiftCardRefusal ? error.message : '';
      if (isLatest()) show(false, { found: null, message: reason || translate('labels.giftCards.networkError') });
    }
  };
  return {
    ...outcome,
    text,
    isSearching,
    type,
    // A scanner types into the field as well, and ends with Enter.
    search: () => void (isRunning.current || lookUp(text.trim())),
    scan: (code) => void lookUp(code.trim()),
  };
}
