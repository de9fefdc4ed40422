import { CREDIT_BILL } from '@/core/constants/codes';
import { precisionRound } from '@/core/utils/numbers';
import type { ClientCard } from '@/features/clients/types';
import { paymentFacts } from '@/features/paymentTypes/facts';
import type { Bill, Row } from './bills';
import { serviceCardsOf } from './serviceCards';
import type { Tables } from './tables';

type Card = ClientCard & { clientCardId: number };

const EARNED = 'product_bonuspoint_collect';
const COST = 'product_bonuspoint_cost';

function pointsOf({ productId }: Row, tables: Tables, attributeCode: typeof EARNED | typeof COST): number {
  const offer = tables.all('bonusPointsPromotions').find((each) => each.productId === productId);
  if (offer) return attributeCode === COST ? offer.pointsCost : offer.pointsEarned;
  const own = tables
    .all('productAttributes')
    .find((each) => each.productId === productId && each.attributeCode === attributeCode);
  return own?.intValue ?? 0;
}

/** What came back gives its points back, too: those that it cost, and those that it had earned. */
function originalOf(row: Row, { header }: Bill, tables: Tables): Row {
  if (header.invoiceMode !== CREDIT_BILL || !header.invToBeCancel) return row;
  const original = tables.get('bills', header.invToBeCancel)?.rows.find(({ rowId }) => rowId === row.originalDocRowId);
  return original ? { ...original, quantity: row.quantity } : row;
}

/** Of a price that was all taken off nothing was paid. Bonus money stands among the discounts of what it has paid. */
function shareInMoney({ discountPrice, plannedPrice, discounts, bonusDiscount }: Row): number {
  if (!discountPrice) return plannedPrice ? 0 : 1;
  const bonusMoney = discounts?.find(({ discountId }) => discountId === bonusDiscount)?.discountWinPerUnit ?? 0;
  return discountPrice / (discountPrice + bonusMoney);
}

const earnedBy = (row: Row, tables: Tables): number => pointsOf(row, tables, EARNED) * row.quantity * shareInMoney(row);

function pointsFromBill(bill: Bill, tables: Tables): number {
  return bill.rows
    .map((row) => originalOf(row, bill, tables))
    .map((row) => (row.paidWithBonusPoints ? -pointsOf(row, tables, COST) * row.quantity : earnedBy(row, tables)))
    .reduce((sum, points) => sum + points, 0);
}

const paidFrom = (purse: 'balance' | 'bonusBalance', bills: readonly Bill[], clientCardId: number): number =>
  bills
    .flatMap(({ header }) => header.payments)
    .filter((payment) => payment.clientCardId === clientCardId && paymentFacts(payment.paymentType).purse === purse)
    .reduce((sum, { paymentSum }) => sum + paymentSum, 0);

/**
 * A card with what is on it now: what stood there when it was made or loaded, and what the bills have done to it since.
 * Money goes with its payment; bonus and points come and go when a bill ends.
 */
export function cardNow(tables: Tables, card: Card): Card {
  const { clientCardId } = card;
  const bills = tables.all('bills').filter(({ header, merged }) => !merged && !header.canceled);
  const ended = bills.filter(({ header }) => header.closed && header.clientCardId === clientCardId);
  const bonus = ended.flatMap(({ rows }) => rows).reduce((sum, row) => sum + (row.bonus ?? 0), 0);
  const points = ended.reduce((sum, bill) => sum + pointsFromBill(bill, tables), 0);
  return {
    ...card,
    balance: precisionRound(card.balance - paidFrom('balance', bills, clientCardId), 2),
    bonusBalance: precisionRound(card.bonusBalance + bonus - paidFrom('bonusBalance', bills, clientCardId), 2),
    bonusPointsBalance: precisionRound(card.bonusPointsBalance + points, 4),
    serviceCards: serviceCardsOf(tables, card),
  };
}
