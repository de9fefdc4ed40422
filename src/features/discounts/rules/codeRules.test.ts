import { expect, test } from 'vitest';
import type { SelectedClient } from '@/features/clients/types';
import type { Invoice, InvoiceRow } from '@/features/invoice/types';
import type { DiscountCodeRule } from '../types';
import { findValidDiscountCodeRules } from './codeRules';
import { bill, NOW, row } from './fixtures';

const COFFEE = 1;
const TEA = 2;

const relations = {
  discountCodeRuleProductRelations: { 1: [{ rowId: 1, productId: COFFEE }] },
  discountCodeRuleSalepointRelations: {},
};
const client = { clientCardId: 7, clientTypeId: 3 } as SelectedClient;

const coffees = (quantity: number): InvoiceRow[] => [row(1, { productId: COFFEE, quantity })];
const byQuantity = { conditionType: 2, minQuantity: 3, allowMultipleCodesByQuantity: true };

test.each<[string, Partial<DiscountCodeRule>, InvoiceRow[], number, Partial<Invoice>?]>([
  ['one for every three', byQuantity, coffees(7), 2],
  ['no more than the shop wants to give', { ...byQuantity, maxMultipleCodes: 1 }, coffees(7), 1],
  [
    'nor by the sum',
    { minAmount: 10, allowMultipleCodesByAmount: true, maxMultipleCodes: 2, conditionType: 0 },
    coffees(3),
    2,
  ],
  ['none below the least number', byQuantity, coffees(2), 0],
  ['other products do not count', byQuantity, [row(1, { productId: TEA, quantity: 9 })], 0],
  ['all but the named products', { conditionType: 3 }, coffees(1), 0],
  ['one product has to reach it', { sameProduct: true, minQuantity: 2 }, [row(1), row(2, { productId: TEA })], 0],
  ['in two rows too', { sameProduct: true, minQuantity: 2 }, [row(1), row(2)], 1],
  ['an amount goes before a number', { minAmount: 20, minQuantity: 5 }, [row(1, { quantity: 2.5 })], 1],
  [
    'three of 3.30 are 9.90',
    { minAmount: 9.9 },
    [1, 2, 3].map((id) => row(id, { plannedPrice: 3.3, discountPrice: 3.3 })),
    1,
  ],
  ['what the guest pays counts', { minAmount: 20 }, [row(1, { quantity: 2, discountPrice: 9 })], 0],
  [
    'an amount that was never asked for by the number',
    { minAmount: 20, minQuantity: 5, allowMultipleCodesByQuantity: true },
    [row(1, { quantity: 2.5 })],
    0,
  ],
  ['a least amount of nothing', { minAmount: 0, allowMultipleCodesByAmount: true }, coffees(1), 1],
  ['not at this sale point', { conditionType: 1 }, coffees(1), 0],
  ['not yet', { ruleValidFrom: '2027-01-01T00:00:00' }, coffees(1), 0],
  ['no longer', { ruleValidUntil: '2026-12-29T18:00:00' }, coffees(1), 0],
  ['for cards only', { onlyForLoyalCustomers: true }, coffees(1), 0],
  ['for one kind of clients', { loyalCustomerTypeId: 3 }, coffees(1), 1, { clientCardId: 7 }],
  ['but not with the card of somebody else', { loyalCustomerTypeId: 3 }, coffees(1), 0, { clientCardId: 8 }],
  ['only with a discount', { invoiceDiscountId: 5 }, coffees(1), 0],
  ['that was given to the bill', { invoiceDiscountId: 5 }, coffees(1), 1, { manualDiscounts: [5] }],
])('codes for later visits: %s', (_name, fields, rows, amount, invoice) => {
  const rule: DiscountCodeRule = { id: 1, isActive: true, conditionType: 0, ...fields };
  const question = { relations, client, now: NOW, precision: 2 };
  expect(findValidDiscountCodeRules([rule], bill(invoice), rows, question)[1]?.amount ?? 0).toBe(amount);
});
