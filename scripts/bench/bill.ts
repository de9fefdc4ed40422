import { DiscountKind, DiscountRelationType, DiscountType } from '@/core/constants/enums';
import type { PricingData } from '@/features/discounts/rules/run';
import type { Discount, ProductDiscounts } from '@/features/discounts/types';
import type { Invoice, InvoiceRow } from '@/features/invoice/types';

const PRODUCTS = 60;
const NOW = new Date('2026-12-29T18:30:00');
const EVERY_DAY = [1, 2, 3, 4, 5, 6, 7];

/** Ordered over three hours. */
function rowOf(_: unknown, at: number): InvoiceRow {
  const productId = ((at * 7) % PRODUCTS) + 1;
  const price = 2 + productId / 4;
  return {
    rowId: at + 1,
    invoiceNo: 1,
    productId,
    quantity: 1 + (at % 4),
    plannedPrice: price,
    discountPrice: price,
    discountEnabled: true,
    rowStatus: 0,
    addedTime: new Date(NOW.getTime() - Math.floor(at / 10) * 9 * 60_000).toISOString(),
    editableDiscountValue: -1,
  } as InvoiceRow;
}

const { BY_TIME, BY_QUANTITY, BY_SUM, BY_QUANTITY_OVER_PRODUCTS, BY_SUM_OVER_PRODUCTS, MANUAL } = DiscountType;
const { PERCENT, FIXED_AMOUNT_FROM_ROW_PRICE, FIXED_AMOUNT_FROM_INVOICE } = DiscountKind;

/** What shops offer in turn: offers by the hour, for several of one, for a full basket, and what the waiter may give. */
const OFFERS: Partial<Discount>[] = [
  { discountType: BY_TIME, discountKind: PERCENT, discountValue: 90 },
  { discountType: BY_TIME, discountKind: FIXED_AMOUNT_FROM_ROW_PRICE, discountValue: 0.5 },
  { discountType: BY_QUANTITY, discountKind: PERCENT, discountValue: 80, disQuantity: 3, divFlag: true },
  { discountType: BY_SUM, discountKind: PERCENT, discountValue: 85, disSum: 20 },
  { discountType: BY_QUANTITY_OVER_PRODUCTS, discountKind: PERCENT, discountValue: 92, disQuantity: 10 },
  { discountType: BY_SUM_OVER_PRODUCTS, discountKind: FIXED_AMOUNT_FROM_INVOICE, discountValue: 5, disSum: 50 },
  { discountType: MANUAL, discountKind: PERCENT, discountValue: 70, wholeInvoice: true },
  { discountType: MANUAL, discountKind: PERCENT, discountValue: 50, wholeInvoice: false },
];

/** Most offers are for some products, at some hours; with `forAll` every one holds for everything, all the time. */
function discountOf(at: number, forAll: boolean): Discount {
  const hours = at % 3 === 0 ? { startTime: '1900-01-01T16:00:00', endTime: '1900-01-01T19:00:00' } : {};
  const lunch = at % 3 === 1 ? { startTime: '1900-01-01T11:00:00', endTime: '1900-01-01T14:00:00' } : {};
  return {
    discountId: at + 1,
    discountName: `Offer ${at + 1}`,
    discountType: BY_TIME,
    discountKind: PERCENT,
    discountValue: 90,
    validWith: at % 2 === 0,
    validDays: EVERY_DAY,
    relationType: DiscountRelationType.FOR_SPECIFIC_PRODUCTS,
    ...OFFERS[at % OFFERS.length],
    ...(forAll ? { relationType: DiscountRelationType.FOR_ALL_PRODUCTS_IN_SALEPOINT } : { ...hours, ...lunch }),
  };
}

/** Each offer names every fifth product. */
function relationsOf(discounts: number): ProductDiscounts {
  const relations: ProductDiscounts = {};
  for (let discount = 1; discount <= discounts; discount += 1) {
    for (let product = 1 + (discount % 5); product <= PRODUCTS; product += 5) {
      relations[`${product}_${discount}`] = { rowId: discount * 1000 + product };
    }
  }
  return relations;
}

export interface PricingTask {
  invoice: Invoice;
  rows: InvoiceRow[];
  data: PricingData;
}

/** A large party's bill, to be priced again after a press. */
export const pricingTask = (rows: number, discounts: number, forAll = false): PricingTask => ({
  invoice: { invoiceNo: 1, manualDiscounts: [7], editableDiscountValue: null } as unknown as Invoice,
  rows: Array.from({ length: rows }, rowOf),
  data: {
    discounts: Array.from({ length: discounts }, (_, at) => discountOf(at, forAll)),
    productDiscounts: relationsOf(discounts),
    priceClasses: {},
    client: null,
    serviceChargeProductId: null,
    mayDiscountPrinted: false,
    now: NOW,
  },
});
