/*
 * Finds the gift cards on a bill that still lack a number, and gets numbers for them. The cards
 * and the keys of the unnumbered ones come from the store, while the typed numbers and the result
 * of the last runs live in the hook. A run goes through numberCards with whatever was typed,
 * starts by itself at most once on mount, and otherwise waits for a call of create.
 */
import { useEffect, useState } from 'react';
import { shallowEqual } from 'react-redux';
import { useDispatch, useSelector } from '@/core/store/hooks';
import { selectInvoice } from '@/features/invoice/selectors';
import type { VoucherToSell } from '../rules/vouchers';
import { needsVouchers } from '../selectors';
import { giftCardsSold, isNumberTyped, unnumberedCards } from './giftCards';
import type { NumberingResult } from './numberCards';
import { numberCards } from './numberCards';

export interface GiftCardNumbering {
  cards: readonly VoucherToSell[];
  /** Those that have no number yet. */
  lacking: readonly VoucherToSell[];
  /** By the card's key. */
  typed: Readonly<Record<string, string>>;
  type: (key: string, voucherNo: string) => void;
  result: NumberingResult;
  isRunning: boolean;
  create: () => Promise<void>;
}

/**
 * One shared empty list, so that a bill that needs no vouchers gives the selector the same value
 * each time.
 */
const NONE: readonly VoucherToSell[] = [];
const nothing: NumberingResult = { numbers: {}, errors: {} };

/**
 * Cards count as the same when their keys match in order; a change in any other field of a card
 * doesn't cause a new render by itself.
 */
const sameCards = (a: readonly VoucherToSell[], b: readonly VoucherToSell[]): boolean =>
  shallowEqual(
    a.map(({ key }) => key),
    b.map(({ key }) => key),
  );

/** The gift cards of a bill that its last payment ends; cards whose numbers the back office makes get them at once. */
export function useGiftCards(invoiceNo: number): GiftCardNumbering {
  const dispatch = useDispatch();
  const cards = useSelector(
    (state) => (needsVouchers(state, invoiceNo) ? giftCardsSold(state, invoiceNo) : NONE),
    sameCards,
  );
  // Selects keys, not cards, because the mapped array is new on each call and shallowEqual can
  // compare plain strings one by one.
  const lackingKeys = useSelector((state) => {
    const invoice = selectInvoice(state, invoiceNo);
    return invoice && cards.length > 0 ? unnumberedCards(state, invoice).map(({ key }) => key) : [];
  }, shallowEqual);
  const [typed, setTyped] = useState<Record<string, string>>({});
  const [result, setResult] = useState(nothing);
  const [isRunning, setRunning] = useState(false);
  const lacking = cards.filter(({ key }) => lackingKeys.includes(key));
  const create = async (): Promise<void> => {
    setRunning(true);
    const { numbers, errors } = await dispatch(numberCards(invoiceNo, typed));
    // Numbers pile up over the runs, but errors are those of the last run only: if A got its
    // number first and B failed, a second run that numbers B leaves both numbers and no error.
    setResult((held) => ({ numbers: { ...held.numbers, ...numbers }, errors }));
    setRunning(false);
  };
  // biome-ignore lint/correctness/useExhaustiveDependencies: once, when the dialog opens
  useEffect(() => {
    // A single card that isNumberTyped picks out holds back the automatic run for all of them, as
    // create handles the whole bill at once.
    if (lacking.length > 0 && !lacking.some(isNumberTyped)) void create();
  }, []);
  return {
    cards,
    lacking,
    typed,
    type: (key, voucherNo) => setTyped((held) => ({ ...held, [key]: voucherNo })),
    result,
    isRunning,
    create,
  };
}
