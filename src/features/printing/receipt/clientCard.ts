/*
 * Works out what a receipt says of the client's card: address lines, money balance and bonus
 * points, before and after the bill. The card is first matched to the bill, then marked as a bonus
 * card or not, since that mark picks the balance that is read and the payments that count. Points
 * are summed from the rows when the layout has the block for them and the stamp card module is
 * active.
 */
import { DISCOUNT_DECIMALS } from '@/core/constants/formats';
import { ModuleId } from '@/core/constants/moduleIds';
import type { RootState } from '@/core/store/state';
import { numberToFixed } from '@/core/utils/numbers';
import { isModuleActive } from '@/features/config/selectors';
import { setting } from '@/features/config/settings';
import { findBonusDiscount } from '@/features/discounts/rules/bonusDiscount';
import { sumBonusPointsUsedForRows, sumCollectedBonusPointsForRows } from '@/features/discounts/rules/bonusPoints';
import { selectPointValues } from '@/features/discounts/selectors';
import type { Invoice, InvoiceRow } from '@/features/invoice/types';
import { paymentFacts } from '@/features/paymentTypes/facts';
import type { KeywordMap, PrintedClient } from '../layout/keywords';
import { printableText } from '../layout/tokens';

const amount = (value: number): string => numberToFixed(value, DISCOUNT_DECIMALS);

/**
 * A card's balance as it was before the bill. What the bill took of it is off the stored balance already, what it earns
 * isn't on it yet.
 */
function balances(card: PrintedClient, { payments }: Invoice, rows: readonly InvoiceRow[]) {
  // One name does two jobs: it is the card's field to read and the purse a payment must draw on to
  // be counted.
  const purse = card.isBonusCard ? 'bonusBalance' : 'balance';
  const now = card[purse] ?? 0;
  const used = payments.filter(({ paymentType }) => paymentFacts(paymentType).purse === purse);
  // A stored bonus balance of 5 with a bonus payment of 3 on the bill gives 8 before it. Rows that
  // earn 1.25 make collected 1.25, which the caller adds to now for a new balance of 6.25.
  return {
    before: used.reduce((sum, { paymentSum }) => sum + paymentSum, now),
    now,
    collected: !card.isBonusCard ? 0 : rows.reduce((sum, { bonus }) => sum + (bonus ?? 0), 0),
  };
}

function pointsOf(state: RootState, rows: readonly InvoiceRow[]) {
  const values = selectPointValues(state);
  const allowBonusPointsAndDiscount = setting(state, 'allowBonusPointsAndDiscount');
  return {
    collected: sumCollectedBonusPointsForRows(rows, values, { allowBonusPointsAndDiscount }),
    used: sumBonusPointsUsedForRows(rows, values),
  };
}

const NO_POINTS = { collected: 0, used: 0 };

/** What the receipt tells a client of their card; nothing of a card that isn't the bill's. */
export function buildClientCardReceiptConf(
  state: RootState,
  invoice: Invoice,
  clientCard: PrintedClient | null,
  rows: readonly InvoiceRow[],
  tokens: readonly string[] = [],
): KeywordMap {
  // The missing id is tested first, as a card without one would otherwise match a bill without
  // one.
  if (!clientCard?.clientCardId || clientCard.clientCardId !== invoice.clientCardId) {
    return { printBonusPointBlock: false };
  }
  const isBonusCard = findBonusDiscount(clientCard, state.discounts.discounts) !== null;
  // balances reads isBonusCard, so the mark has to be on the card before that call.
  const card = { ...clientCard, isBonusCard };
  const { before, now, collected } = balances(card, invoice, rows);
  const printBonusPointBlock = tokens.includes('{bonusPointBlock}') && isModuleActive(state, ModuleId.digitalStampCard);
  // With NO_POINTS both point balances print the stored figure unchanged.
  const points = printBonusPointBlock ? pointsOf(state, rows) : NO_POINTS;
  const pointsBefore = card.bonusPointsBalance ?? 0;
  // With 100 points stored, 6 collected and 40 used, the new point balance is 66.
  return {
    '{yAddress}': printableText(card.address),
    '{yPhone}': printableText(card.phone),
    '{yMail}': printableText(card.mail),
    '{cardBalance}': amount(now + collected),
    '{cardBalanceBefore}': amount(before),
    '{bonusCollect}': amount(collected),
    '{bonusPointCollect}': amount(points.collected),
    '{bonusPointUse}': amount(points.used),
    '{cardPointBalance}': amount(pointsBefore + points.collected - points.used),
    '{cardPointBalanceBefore}': amount(pointsBefore),
    printBonusPointBlock,
    clientCard: card,
  };
}
