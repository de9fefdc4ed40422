import { DISCOUNT_DECIMALS } from '@/core/constants/formats';
import { precisionRound } from '@/core/utils/numbers';
import { getProdAttribute } from '@/features/catalog/rules/attributes';
import type { BonusPointsPromotions, ProductAttributes } from '@/features/catalog/types';
import { isDeletedForFiscal, isTare } from '@/features/invoice/rules/rowStatus';
import type { InvoiceRow } from '@/features/invoice/types';
import type { RowDiscount } from '../types';

/** What the products earn and cost in points: an offer goes before the product's own values, also when it says 0. */
export interface PointValues {
  attributes: ProductAttributes;
  promotions?: BonusPointsPromotions;
}

const positive = (value: number | null | undefined): number => (value && value > 0 ? value : 0);

const getProductBonusPointCollect = (productId: number, { attributes, promotions }: PointValues): number =>
  positive(
    promotions?.[productId]?.pointsEarned ??
      getProdAttribute(attributes, productId, 'product_bonuspoint_collect').intValue,
  );

const getProductBonusPointCost = (productId: number, { attributes, promotions }: PointValues): number =>
  positive(
    promotions?.[productId]?.pointsCost ?? getProdAttribute(attributes, productId, 'product_bonuspoint_cost').intValue,
  );

export const isRowPaidWithBonusPoints = ({ paidWithBonusPoints }: InvoiceRow): boolean => paidWithBonusPoints === true;

/** What the client's bonus money has paid of one piece. Older entries name only the sum of the row. */
function bonusMoneyPerPiece({ bonusDiscount, discounts, paidWithBonusPoints, quantity }: InvoiceRow): number {
  const entry = bonusDiscount && discounts?.find(({ discountId }) => discountId === bonusDiscount);
  if (!entry || paidWithBonusPoints) return 0;
  return entry.discountWinPerUnit || entry.discountWin / quantity;
}

/** Somebody gets it for money or points: what was taken back may have to stay on the bill, though. */
const isSold = ({ quantity, rowStatus }: InvoiceRow): boolean => quantity > 0 && !isDeletedForFiscal(rowStatus);

/**
 * Deposits go with what they hold. Points would take the place of what bonus money has paid, and neither could be given
 * back alone.
 */
const isRedeemableBonusPointsRow = (row: InvoiceRow): boolean =>
  isSold(row) && !(row.masterRowId && isTare(row.rowStatus)) && bonusMoneyPerPiece(row) === 0;

export const getRowBonusPointCost = ({ productId, quantity }: InvoiceRow, values: PointValues): number =>
  getProductBonusPointCost(productId, values) * quantity;

export const getRedeemableInvoiceRows = (rows: readonly InvoiceRow[], values: PointValues): InvoiceRow[] =>
  rows.filter((row) => isRedeemableBonusPointsRow(row) && getRowBonusPointCost(row, values) > 0);

const sum = (rows: readonly InvoiceRow[], worth: (row: InvoiceRow) => number): number =>
  precisionRound(
    rows.reduce((total, row) => total + worth(row), 0),
    DISCOUNT_DECIMALS,
  );

const listed = (rowIds: readonly number[], rows: readonly InvoiceRow[]): InvoiceRow[] =>
  rows.filter(({ rowId }) => rowIds.includes(rowId));

export const sumBonusPointsUsedForRows = (rows: readonly InvoiceRow[], values: PointValues): number =>
  sum(rows.filter(isRowPaidWithBonusPoints), (row) => getRowBonusPointCost(row, values));

export const sumBonusPointsForRowIds = (
  rowIds: readonly number[],
  rows: readonly InvoiceRow[],
  values: PointValues,
): number => sum(listed(rowIds, rows), (row) => getRowBonusPointCost(row, values));

/** What a row would cost in money. */
const getRowMonetaryUnitPriceForBonusPoints = (row: InvoiceRow): number =>
  isRowPaidWithBonusPoints(row) ? row.plannedPrice : (row.discountPrice ?? row.plannedPrice);

export const getRowMonetaryValueForBonusPoints = (row: InvoiceRow): number =>
  getRowMonetaryUnitPriceForBonusPoints(row) * row.quantity;

export const sumMonetaryValueForRowIds = (rowIds: readonly number[], rows: readonly InvoiceRow[]): number =>
  sum(listed(rowIds, rows), getRowMonetaryValueForBonusPoints);

export const receiptLayoutHasBonusPointBlock = (receiptRows: Readonly<Record<string, unknown>> = {}): boolean =>
  Object.values(receiptRows).includes('{bonusPointBlock}');

const rowHasManualDiscount = ({ manualDiscounts }: InvoiceRow): boolean => !!manualDiscounts?.length;

/**
 * Points are earned on money: not on what was given away, and of what bonus money has paid in part on the rest. What has no
 * price, such as a visit, may earn them, too.
 */
function paidInMoney(row: InvoiceRow): number {
  if (!row.discountPrice) return row.plannedPrice ? 0 : 1;
  return row.discountPrice / (row.discountPrice + bonusMoneyPerPiece(row));
}

export interface CollectOptions {
  /** False: a row with a discount that was given by hand collects nothing. */
  allowBonusPointsAndDiscount?: boolean;
}

const isRowEligibleForBonusPointCollect = (
  row: InvoiceRow,
  { allowBonusPointsAndDiscount = true }: CollectOptions = {},
): boolean =>
  !isRowPaidWithBonusPoints(row) && isSold(row) && (allowBonusPointsAndDiscount || !rowHasManualDiscount(row));

export const sumCollectedBonusPointsForRows = (
  rows: readonly InvoiceRow[],
  values: PointValues,
  options?: CollectOptions,
): number =>
  sum(
    rows.filter((row) => isRowEligibleForBonusPointCollect(row, options)),
    (row) => getProductBonusPointCollect(row.productId, values) * row.quantity * paidInMoney(row),
  );

/** What paying a row with points takes off it: all that it costs. */
export function bonusEntryOf(row: InvoiceRow, discountId: number): RowDiscount {
  const price = row.discountPrice ?? row.plannedPrice;
  return {
    discountId,
    discountWinPerUnit: precisionRound(price, DISCOUNT_DECIMALS),
    discountWin: precisionRound(price * row.quantity, DISCOUNT_DECIMALS),
    discountCard: '',
    cardType: 0,
  };
}
