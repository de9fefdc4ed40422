import dayjs from 'dayjs';
import { precisionRound } from '@/core/utils/numbers';
import { cardOfInvoice } from '@/features/clients/rules/client';
import type { SelectedClient } from '@/features/clients/types';
import { getRowSums } from '@/features/invoice/rules/sums';
import type { Invoice, InvoiceRow } from '@/features/invoice/types';
import type { DiscountCodeRule, DiscountsState } from '../types';

/** A rule's `conditionType`: which products count, and whether it is about certain sale points only. */
const RuleApplyingCondition = {
  allProductsInAllSalePoints: 0,
  allProductsInCertainSalePoints: 1,
  specificProductsInAllSalePointsIncluded: 2,
  specificProductsInAllSalePointsExcluded: 3,
  specificProductsInSpecificSalePointsIncluded: 4,
  specificProductsInSpecificSalePointsExcluded: 5,
} as const;

const INCLUDES: readonly number[] = [
  RuleApplyingCondition.specificProductsInAllSalePointsIncluded,
  RuleApplyingCondition.specificProductsInSpecificSalePointsIncluded,
];
const EXCLUDES: readonly number[] = [
  RuleApplyingCondition.specificProductsInAllSalePointsExcluded,
  RuleApplyingCondition.specificProductsInSpecificSalePointsExcluded,
];
const EVERYWHERE: readonly number[] = [
  RuleApplyingCondition.allProductsInAllSalePoints,
  RuleApplyingCondition.specificProductsInAllSalePointsIncluded,
  RuleApplyingCondition.specificProductsInAllSalePointsExcluded,
];

export interface CodeRuleQuestion {
  relations: Pick<DiscountsState, 'discountCodeRuleProductRelations' | 'discountCodeRuleSalepointRelations'>;
  client: SelectedClient | null;
  now: Date;
  /** Decimals of sale prices. */
  precision: number;
}

export interface EarnedCodes {
  rule: DiscountCodeRule;
  /** How many codes the bill earns by it. */
  amount: number;
}

const isMissing = (value: unknown): value is null | undefined => value === null || value === undefined;

function isForClient(rule: DiscountCodeRule, invoice: Invoice, client: SelectedClient | null): boolean {
  if (rule.onlyForLoyalCustomers && !invoice.clientCardId) return false;
  if (isMissing(rule.loyalCustomerTypeId)) return true;
  return cardOfInvoice(client, invoice)?.clientTypeId === rule.loyalCustomerTypeId;
}

function doesRuleHold(rule: DiscountCodeRule, invoice: Invoice, { relations, client, now }: CodeRuleQuestion): boolean {
  if (!rule.isActive) return false;
  if (rule.ruleValidFrom && !dayjs(rule.ruleValidFrom).isBefore(now)) return false;
  if (rule.ruleValidUntil && !dayjs(rule.ruleValidUntil).isAfter(now)) return false;
  const isHere =
    EVERYWHERE.includes(rule.conditionType) || Object.hasOwn(relations.discountCodeRuleSalepointRelations, rule.id);
  return isHere && isForClient(rule, invoice, client);
}

function getQualifyingRows(rule: DiscountCodeRule, rows: readonly InvoiceRow[], { relations }: CodeRuleQuestion) {
  const named = new Set(relations.discountCodeRuleProductRelations[rule.id]?.map(({ productId }) => productId));
  if (INCLUDES.includes(rule.conditionType)) return rows.filter(({ productId }) => named.has(productId));
  if (EXCLUDES.includes(rule.conditionType)) return rows.filter(({ productId }) => !named.has(productId));
  return rows;
}

type Measure = (rows: readonly InvoiceRow[]) => number;

const quantityOf: Measure = (rows) =>
  precisionRound(
    rows.reduce((sum, { quantity }) => sum + quantity, 0),
    3,
  );

/** What the guest pays for the rows. */
const amountOf =
  (precision: number): Measure =>
  (rows) =>
    precisionRound(
      rows.reduce((sum, row) => sum + getRowSums(row, precision).finalSum, 0),
      4,
    );

/** The rows that reach a minimum: all together, or those of each product for themselves. */
function getRowsAbove(rows: readonly InvoiceRow[], minimum: number, measure: Measure, isForEachProduct: boolean) {
  if (!isForEachProduct) return measure(rows) >= minimum ? rows : [];
  const products = new Set(rows.map(({ productId }) => productId));
  const rowsOf = (id: number) => rows.filter(({ productId }) => productId === id);
  const enough = new Set([...products].filter((id) => measure(rowsOf(id)) >= minimum));
  return rows.filter(({ productId }) => enough.has(productId));
}

function isDiscountUsed(discountId: number, invoice: Invoice, rows: readonly InvoiceRow[]): boolean {
  return (
    invoice.manualDiscounts.includes(discountId) ||
    rows.some(
      ({ manualDiscounts, discounts }) =>
        manualDiscounts?.includes(discountId) || discounts?.some((entry) => entry.discountId === discountId),
    )
  );
}

/** A minimum of nothing fits once. */
const timesIn = (total: number, minimum: number): number =>
  minimum === 0 ? 1 : Math.floor(precisionRound(total / minimum, 6));

function countCodes(rule: DiscountCodeRule, rows: readonly InvoiceRow[], amount: Measure): number {
  const { minQuantity, minAmount, maxMultipleCodes } = rule;
  const most = maxMultipleCodes ?? Number.POSITIVE_INFINITY;
  if (rule.allowMultipleCodesByQuantity && !isMissing(minQuantity)) {
    return Math.min(timesIn(quantityOf(rows), minQuantity), most);
  }
  if (rule.allowMultipleCodesByAmount && !isMissing(minAmount)) return Math.min(timesIn(amount(rows), minAmount), most);
  return 1;
}

/** Which rules a bill meets, and how many codes for later visits it earns by each. */
export function findValidDiscountCodeRules(
  rules: readonly DiscountCodeRule[],
  invoice: Invoice,
  invoiceRows: readonly InvoiceRow[],
  question: CodeRuleQuestion,
): Record<number, EarnedCodes> {
  const amount = amountOf(question.precision);
  const earned: Record<number, EarnedCodes> = {};
  for (const rule of rules) {
    if (!doesRuleHold(rule, invoice, question)) continue;
    const { minAmount, minQuantity, sameProduct = false, invoiceDiscountId } = rule;
    let rows = getQualifyingRows(rule, invoiceRows, question);
    if (!isMissing(minAmount)) rows = getRowsAbove(rows, minAmount, amount, sameProduct);
    else if (!isMissing(minQuantity)) rows = getRowsAbove(rows, minQuantity, quantityOf, sameProduct);
    if (rows.length === 0) continue;
    if (!isMissing(invoiceDiscountId) && !isDiscountUsed(invoiceDiscountId, invoice, rows)) continue;
    const count = countCodes(rule, rows, amount);
    if (count >= 1) earned[rule.id] = { rule, amount: count };
  }
  return earned;
}
