import fc from 'fast-check';
import { expect, test } from 'vitest';
import { DiscountKind, DiscountType } from '@/core/constants/enums';
import type { InvoiceRow } from '@/features/invoice/types';
import type { Discount } from '../types';
import { applyDiscountsToRows } from './engine';
import { bill, discount, pricingData, row } from './fixtures';

/** The same bills every time: a build must not fail by chance. */
fc.configureGlobal({ seed: Number(process.env.SEED ?? 1), numRuns: Number(process.env.RUNS ?? 300) });

const cents = (max: number) => fc.integer({ min: 1, max: max * 100 }).map((value) => value / 100);

const discounts = fc
  .array(
    fc.record({
      discountType: fc.constantFrom(...Object.values(DiscountType)),
      discountKind: fc.constantFrom(...Object.values(DiscountKind)),
      discountValue: cents(20),
      validWith: fc.boolean(),
      divFlag: fc.boolean(),
      wholeInvoice: fc.boolean(),
      disQuantity: fc.integer({ min: 0, max: 6 }),
      disSum: cents(30),
    }),
    { minLength: 1, maxLength: 8 },
  )
  .map((list) =>
    list.map((fields, at) =>
      discount(at + 1, { ...fields, discountValue: fields.discountKind === 2 ? 1 : fields.discountValue }),
    ),
  );

const rows = fc
  .array(fc.record({ productId: fc.integer({ min: 1, max: 4 }), thousandths: fc.integer({ min: 1, max: 9000 }) }), {
    minLength: 1,
    maxLength: 12,
  })
  .map((list) =>
    list.map(({ productId, thousandths }, at) =>
      row(at + 1, { productId, quantity: thousandths / 1000, plannedPrice: [3.3, 0.05, 12.99, 7][productId - 1] }),
    ),
  );

const priceClasses = { 1: { salePriceGid: 1, prices: { 1: 3, 2: 0.04, 3: 15 } } };

const priceAll = (list: readonly InvoiceRow[], offered: Discount[]) =>
  applyDiscountsToRows(
    bill({ manualDiscounts: offered.map((each) => each.discountId), editableDiscountValue: 40 }),
    list,
    pricingData(offered, { priceClasses }),
  );

test('no discount makes anything dearer, or gives money along, unless it is a new price', () => {
  const isNewPrice = (each: Discount) => each.discountKind === DiscountKind.NEW_PRICE;
  fc.assert(
    fc.property(rows, discounts, (list, offered) => {
      const kept = offered.filter((each) => !isNewPrice(each));
      for (const result of priceAll(list, kept)) {
        const planned = list[result.rowId - 1]?.plannedPrice ?? 0;
        expect(result.rowDiscountPrice).toBeLessThanOrEqual(planned);
        expect(result.rowDiscountPrice).toBeGreaterThanOrEqual(0);
      }
    }),
  );
});

test('bringing a whole bill back returns what it costs at that moment, to the cent', () => {
  fc.assert(
    fc.property(rows, discounts, (list, offered) => {
      const returned = list.map((each) => ({ ...each, quantity: -each.quantity }));
      const prices = (results: { rowDiscountPrice: number }[]) => results.map((result) => result.rowDiscountPrice);
      expect(prices(priceAll(returned, offered))).toEqual(prices(priceAll(list, offered)));
    }),
  );
});

test('pricing a priced bill again changes nothing', () => {
  fc.assert(
    fc.property(rows, discounts, (list, offered) => {
      const first = priceAll(list, offered);
      const priced = list.map((each) => {
        const result = first.find(({ rowId }) => rowId === each.rowId);
        return result ? { ...each, discountPrice: result.rowDiscountPrice, discounts: result.discounts } : each;
      });
      expect(priceAll(priced, offered)).toEqual(first);
    }),
  );
});
