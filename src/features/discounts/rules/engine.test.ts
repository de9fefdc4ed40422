import { expect, test } from 'vitest';
import { DiscountKind, DiscountType, DiscountUseType } from '@/core/constants/enums';
import type { ClientCard } from '@/features/clients/types';
import type { Invoice, InvoiceRow } from '@/features/invoice/types';
import type { Discount } from '../types';
import { applyDiscountsToRows } from './engine';
import { bill, discount, pricingData, row } from './fixtures';
import type { PricingData } from './run';

const { BY_QUANTITY, BY_QUANTITY_OVER_PRODUCTS, BY_SUM, BY_SUM_OVER_PRODUCTS, BY_TIME, MANUAL } = DiscountType;
const { AMOUNT_UP_TO, FIXED_AMOUNT_FROM_INVOICE, FIXED_AMOUNT_FROM_ROW_PRICE, FROM_PRICE_CLASS } = DiscountKind;
const { NEW_MANUAL_PRICE, NEW_PRICE, PERCENT_UP_TO } = DiscountKind;

interface Case {
  name: string;
  discounts: Discount[];
  rows?: InvoiceRow[];
  invoice?: Partial<Invoice>;
  data?: Partial<PricingData>;
  /** Unit prices by row, in the order of the rows; null where no discount holds. */
  prices: (number | null)[];
}

const client = { clientCardId: 7, clientLoyaltyDiscounts: [{ discountId: 1, priority: 1 }] } as ClientCard;
const half = { discountValue: 50 };
const withOthers = { validWith: true };
const typed = { discountType: MANUAL, wholeInvoice: true };

const cases: Case[] = [
  { name: 'a percentage', discounts: [discount(1)], prices: [9] },
  { name: 'of two that stand alone the better one', discounts: [discount(1), discount(2, half)], prices: [5] },
  {
    name: 'percentages come before amounts, whatever their order in the list',
    discounts: [
      discount(1, { ...withOthers, discountKind: FIXED_AMOUNT_FROM_ROW_PRICE, discountValue: 1 }),
      discount(2, { ...withOthers, discountType: BY_QUANTITY, disQuantity: 1 }),
    ],
    prices: [8],
  },
  {
    name: 'of two offers for several pieces the greater one joins the others',
    discounts: [
      discount(1, withOthers),
      discount(2, { ...withOthers, discountType: BY_QUANTITY, disQuantity: 1 }),
      discount(3, { ...withOthers, ...half, discountType: BY_QUANTITY, disQuantity: 2 }),
    ],
    rows: [row(1, { quantity: 2 })],
    prices: [4.5],
  },
  {
    name: 'what the waiter gives to the bill and to the row go together',
    discounts: [
      discount(1, withOthers),
      discount(2, { ...withOthers, ...typed }),
      discount(3, { ...withOthers, discountType: MANUAL }),
    ],
    invoice: { manualDiscounts: [2] },
    rows: [row(1, { manualDiscounts: [3] }), row(2)],
    prices: [7.29, 8.1],
  },
  {
    name: 'an amount off the bill is shared by price',
    discounts: [discount(1, { discountKind: FIXED_AMOUNT_FROM_INVOICE, discountValue: 3 })],
    rows: [row(1), row(2, { quantity: 2, plannedPrice: 5 })],
    prices: [8.5, 4.25],
  },
  {
    name: 'two of each pair at half price',
    discounts: [discount(1, { ...half, discountType: BY_QUANTITY, divFlag: true, disQuantity: 2 })],
    rows: [row(1, { quantity: 5 })],
    prices: [6],
  },
  {
    name: 'three of 3.30 reach 9.90',
    discounts: [discount(1, { ...half, discountType: BY_SUM, disSum: 9.9 })],
    rows: [row(1, { quantity: 3, plannedPrice: 3.3 })],
    prices: [1.65],
  },
  {
    name: 'three blocks of 3.30 fit into 9.90',
    discounts: [discount(1, { ...half, discountType: BY_SUM, divFlag: true, disSum: 3.3 })],
    rows: [row(1, { quantity: 3, plannedPrice: 3.3 })],
    prices: [1.65],
  },
  {
    name: '0.7 and 0.1 kilograms reach 0.8',
    discounts: [discount(1, { discountType: BY_QUANTITY, disQuantity: 0.8 })],
    rows: [row(1, { quantity: 0.7 }), row(2, { quantity: 0.1 })],
    prices: [9, 9],
  },
  {
    name: 'a threshold over products counts those of the offer only',
    discounts: [discount(1, { discountType: BY_QUANTITY_OVER_PRODUCTS, relationType: 2, disQuantity: 2 })],
    rows: [row(1), row(2, { productId: 2 }), row(3, { productId: 3 })],
    data: { productDiscounts: { '1_1': { rowId: 1 }, '2_1': { rowId: 2 } } },
    prices: [9, 9, null],
  },
  {
    name: 'a returned product gives back what it costs now',
    discounts: [discount(1), discount(2, half)],
    rows: [row(1), row(2, { quantity: -1 })],
    prices: [5, 5],
  },
  {
    name: 'a price class that is dearer than the row is no discount',
    discounts: [discount(1, { discountKind: FROM_PRICE_CLASS, discountValue: 3 })],
    rows: [row(1), row(2, { plannedPrice: 7 })],
    data: { priceClasses: { 3: { salePriceGid: 3, prices: { 1: 8 } } } },
    prices: [8, null],
  },
  {
    name: 'a typed percentage of the bill',
    discounts: [discount(1, { ...typed, discountKind: PERCENT_UP_TO, discountValue: 80 })],
    invoice: { manualDiscounts: [1], editableDiscountValue: 85 },
    prices: [8.5],
  },
  {
    name: '100 % off is free, not "nothing typed"',
    discounts: [discount(1, { ...typed, discountKind: PERCENT_UP_TO, discountValue: 0 })],
    invoice: { manualDiscounts: [1], editableDiscountValue: 0 },
    prices: [0],
  },
  {
    name: 'a card discount with nothing typed keeps what the others took off',
    discounts: [
      discount(2, withOthers),
      discount(1, { ...typed, ...withOthers, discountKind: AMOUNT_UP_TO, discountValue: 5 }),
    ],
    invoice: { clientCardId: 7 },
    data: { client },
    prices: [9],
  },
  {
    name: 'a price typed for one row',
    discounts: [discount(1, { discountType: MANUAL, discountKind: NEW_MANUAL_PRICE })],
    rows: [
      row(1, { manualDiscounts: [1], editableDiscountValue: 6.5 }),
      row(2),
      row(3, { manualDiscounts: [1], editableDiscountValue: 7 }),
    ],
    prices: [6.5, null, 7],
  },
  {
    name: 'what was typed for the bill, not for another discount of the row',
    discounts: [discount(1, { ...typed, discountKind: PERCENT_UP_TO })],
    rows: [row(1, { manualDiscounts: [2], editableDiscountValue: 50 })],
    invoice: { manualDiscounts: [1], editableDiscountValue: 80 },
    prices: [8],
  },
  ...[PERCENT_UP_TO, AMOUNT_UP_TO].map((discountKind) => ({
    name: `nothing typed for what the client brings along, of kind ${discountKind}`,
    discounts: [discount(1, { ...typed, discountKind })],
    invoice: { clientCardId: 7, manualDiscounts: [2], editableDiscountValue: 3 },
    data: { client },
    prices: [10],
  })),
  {
    name: 'no price that was typed for another discount',
    discounts: [discount(1, { discountType: MANUAL, discountKind: NEW_MANUAL_PRICE })],
    rows: [row(1, { manualDiscounts: [2], editableDiscountValue: 6.5 })],
    invoice: { clientCardId: 7 },
    data: { client },
    prices: [10],
  },
  {
    name: 'a sum over several products',
    discounts: [discount(1, { discountType: BY_SUM_OVER_PRODUCTS, disSum: 15 })],
    rows: [row(1), row(2, { productId: 2 })],
    prices: [9, 9],
  },
  {
    name: 'bonus is collected and takes nothing off',
    discounts: [discount(1, { ...typed, discountUseType: DiscountUseType.BONUS })],
    invoice: { clientCardId: 7 },
    data: { client },
    prices: [null],
  },
  {
    name: 'no birthday, half a year later',
    discounts: [discount(1, { discountType: MANUAL, isBirthdayDiscount: true })],
    invoice: { clientCardId: 7 },
    data: { client: { ...client, birthDate: '1990-06-29', birthValidBefore: 0, birthValidAfter: 4 } },
    prices: [null],
  },
  {
    name: 'a birthday over New Year',
    discounts: [discount(1, { discountType: MANUAL, isBirthdayDiscount: true })],
    invoice: { clientCardId: 7 },
    data: { client: { ...client, birthDate: '1990-01-02', birthValidBefore: 0, birthValidAfter: 4 } },
    prices: [9],
  },
  {
    name: 'a code that was redeemed',
    discounts: [discount(1, { applyWithCode: true })],
    invoice: { discountCodeUsages: [{ rowId: 1, discountId: 1, discountCode: 'X' }] },
    prices: [9],
  },
  { name: 'a code that was not', discounts: [discount(1, { applyWithCode: true })], prices: [null] },
  {
    name: 'rows on a temporary bill keep their price',
    discounts: [discount(1)],
    rows: [row(1, { rowStatus: 2 }), row(2)],
    prices: [null, 9],
  },
  {
    name: 'unless the user may change them',
    discounts: [discount(1)],
    rows: [row(1, { rowStatus: 2 })],
    data: { mayDiscountPrinted: true },
    prices: [9],
  },
  {
    name: 'a new price may be a higher one',
    discounts: [discount(1, { discountKind: NEW_PRICE, discountValue: 12 })],
    prices: [12],
  },
];

test.each(cases)('$name', ({ discounts, rows = [row(1)], invoice, data, prices }) => {
  const results = applyDiscountsToRows(bill(invoice), rows, pricingData(discounts, data));
  const priceOf = (rowId: number) => results.find((result) => result.rowId === rowId)?.rowDiscountPrice ?? null;
  expect(rows.map((each) => priceOf(each.rowId))).toEqual(prices);
});

test.each([
  ['22:00', '02:00', '23:30', true],
  ['22:00', '02:00', '01:00', true],
  ['22:00', '02:00', '12:00', false],
  ['00:00', '06:00', '05:59', true],
  ['00:00', '06:00', '06:01', false],
  ['18:00', '00:00', '23:59', true],
])('from %s to %s: at %s %s', (start, end, added, holds) => {
  const window = { startTime: `1900-01-01T${start}`, endTime: `1900-01-01T${end}` };
  const rows = [row(1, { addedTime: new Date(`2026-12-29T${added}:30`).toISOString() })];
  const results = applyDiscountsToRows(bill(), rows, pricingData([discount(1, { discountType: BY_TIME, ...window })]));
  expect(results).toHaveLength(holds ? 1 : 0);
});

test('a row keeps the discount of the day on which it was ordered', () => {
  const sunday = row(1, { addedTime: new Date('2026-12-27T23:50').toISOString() });
  const results = applyDiscountsToRows(bill(), [sunday], pricingData([discount(1, { validDays: [7] })]));
  expect(results[0]?.rowDiscountPrice).toBe(9);
});
