/*
 * Feeds typed quantities to resolveRowQuantityChange and compares the whole outcome. A case starts
 * from two units with nothing pending for the kitchen and from permissive rules, and overrides
 * only what it is about.
 */
import { expect, test } from 'vitest';
import type { InvoiceRow } from '@/features/invoice/types';
import type { QuantityRules } from './quantity';
import { resolveRowQuantityChange } from './quantity';

const row = (fields: Partial<InvoiceRow>) => ({ quantity: 2, toLogicPrinter: 0, ...fields }) as InvoiceRow;
const rules = (fields: Partial<QuantityRules> = {}): QuantityRules => ({
  canIncrease: true,
  canDecrease: true,
  productHasKitchenPrinter: true,
  askKitchenRowDeleteReason: true,
  areDiscountsValidForIncrease: () => true,
  ...fields,
});
/**
 * The originalDocRowId switches on the bounds of withinReturn, here -3 to 0, so both 1 and -3.5
 * are refused.
 */
const givenBack = { originalDocRowId: 5, quantity: -2, minQuantity: -3, toLogicPrinter: -2 };

// 2.0004 rounds to the 2 already there. Lowering to 1 asks for a reason, but not while both units
// are pending: then 1 - 2 + 2 leaves 1 to send.
test.each([
  [2.0004, {}, {}, { type: 'none' }],
  [5, {}, {}, { type: 'update', quantity: 5, toLogicPrinter: 3 }],
  [1.235, { quantity: 0.235, toLogicPrinter: 0.235 }, {}, { type: 'update', quantity: 1.235, toLogicPrinter: 1.235 }],
  [1, {}, {}, { type: 'askDeleteReason', quantity: 1 }],
  [1, {}, { productHasKitchenPrinter: false }, { type: 'update', quantity: 1, toLogicPrinter: -1 }],
  [1, { toLogicPrinter: 2 }, {}, { type: 'update', quantity: 1, toLogicPrinter: 1 }],
  [3, {}, { canIncrease: false }, { type: 'notAllowed' }],
  [3.5, {}, { areDiscountsValidForIncrease: () => false }, { type: 'addRow', quantity: 1.5 }],
  [0, givenBack, {}, { type: 'update', quantity: 0, toLogicPrinter: 0 }],
  [1, givenBack, {}, { type: 'notAllowed' }],
  [-3.5, givenBack, {}, { type: 'notAllowed' }],
])('%s typed for %o', (typed, fields, given, outcome) => {
  expect(resolveRowQuantityChange(row(fields), typed, rules(given))).toEqual(outcome);
});
