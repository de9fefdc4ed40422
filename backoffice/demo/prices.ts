/*
 * Builds the demo's price lists and discounts from the products in the catalog. Each price class
 * holds a complete list of prices, worked out by pricesOf with a rule of its own. The discounts
 * share their common fields through always and manual, and priceSeed then ties products, codes and
 * bonus levels to them by discountId. Those ids are written out by hand, so a discount that is
 * renumbered has to be followed up in priceSeed.
 */
import { DiscountKind, DiscountRelationType, DiscountType, DiscountUseType } from '@/core/constants/enums';
import type { Discount, PriceClass } from '@/features/discounts/types';
import { pricedProducts, productNamed } from './catalog';
import type { Seed } from './seed';
import { keyed } from './seed';

/**
 * Days are counted from 1, and 1 to 5 are the working ones, which leaves 6 and 7 for the weekend.
 */
const EVERY_DAY = [1, 2, 3, 4, 5, 6, 7];
const WORKING_DAYS = [1, 2, 3, 4, 5];
const BEER = 22;
const WINE = 23;

/**
 * Rounds to one decimal: 6.5 at three quarters is 4.875, times ten 48.75, rounded 49, and so 4.9.
 */
const round = (price: number) => Math.round(price * 10) / 10;
/**
 * Asks the given rule for each product's price and keys the answers by productId. A product for
 * which the rule gives undefined is left out altogether, which is what makes the cast to plain
 * numbers hold.
 */
const pricesOf = (of: (product: (typeof pricedProducts)[number]) => number | undefined) =>
  Object.fromEntries(
    pricedProducts.flatMap((product) => [[product.productId, of(product)]]).filter(([, price]) => price !== undefined),
  ) as Record<number, number>;

/**
 * Happy hour lowers only beer and wine, but the other products are listed too, at their menu
 * price, so that no class depends on another for a missing price. Company prices take a tenth off
 * everything: 11.5 becomes 10.35 and is then rounded to one decimal.
 */
const priceClasses: PriceClass[] = [
  {
    salePriceGid: 1,
    salePriceGroupName: 'Menu prices',
    prices: pricesOf(({ price }) => price),
    vat: 25.5,
    validSalePriceGroup: { validDays: EVERY_DAY },
  },
  {
    salePriceGid: 2,
    salePriceGroupName: 'Happy hour',
    prices: pricesOf(({ price, productGroupId }) =>
      productGroupId === BEER || productGroupId === WINE ? round(price * 0.75) : price,
    ),
    vat: 25.5,
    validSalePriceGroup: {
      validDays: WORKING_DAYS,
      startTime: '1900-01-01T16:00:00',
      endTime: '1900-01-01T18:00:00',
    },
  },
  {
    salePriceGid: 3,
    salePriceGroupName: 'Company prices',
    prices: pricesOf(({ price }) => round(price * 0.9)),
    vat: 25.5,
    validSalePriceGroup: { validDays: EVERY_DAY },
  },
];

/**
 * Null at both ends sets no hours. It is kept apart from manual because the discount by quantity
 * needs the same validity without the rest.
 */
const always = { startTime: null, endTime: null, validDays: EVERY_DAY };
/**
 * Entries spread this first and then name their own fields, so whatever they repeat wins. Discount
 * 8 turns into a bonus that way, and discount 9 goes by time instead of by hand.
 */
const manual = {
  ...always,
  discountType: DiscountType.MANUAL,
  relationType: DiscountRelationType.FOR_ALL_PRODUCTS_IN_ALL_SALEPOINTS,
  discountUseType: DiscountUseType.DISCOUNT,
  validWith: false,
};

/**
 * For the percent kinds discountValue is what the guest still pays, not what is taken off: 30 %
 * off is 70, and up to 10 % off is 90. For NEW_PRICE it is the price of one piece, so three buns
 * for 9 have the value 3 with a disQuantity of 3, and a free row has 0. For AMOUNT_UP_TO it is a
 * sum of money.
 */
const discounts: Discount[] = [
  {
    ...manual,
    discountId: 1,
    discountName: 'Staff 30 %',
    discountKind: DiscountKind.PERCENT,
    discountValue: 70,
    wholeInvoice: true,
  },
  {
    ...manual,
    discountId: 2,
    discountName: 'Manager, up to 50 %',
    discountKind: DiscountKind.PERCENT_UP_TO,
    discountValue: 50,
    wholeInvoice: true,
  },
  {
    ...manual,
    discountId: 3,
    discountName: 'Amount off the bill',
    discountKind: DiscountKind.AMOUNT_UP_TO,
    discountValue: 50,
    wholeInvoice: true,
  },
  {
    ...manual,
    discountId: 4,
    discountName: 'Complaint, row free',
    discountKind: DiscountKind.NEW_PRICE,
    discountValue: 0,
    wholeInvoice: false,
  },
  {
    ...always,
    discountId: 5,
    discountName: 'Three cardamom buns for 9',
    discountType: DiscountType.BY_QUANTITY,
    discountKind: DiscountKind.NEW_PRICE,
    discountValue: 3,
    disQuantity: 3,
    divFlag: true,
    relationType: DiscountRelationType.FOR_SPECIFIC_PRODUCTS,
    discountUseType: DiscountUseType.DISCOUNT,
  },
  {
    ...manual,
    discountId: 6,
    discountName: 'Regular guest 10 %',
    discountKind: DiscountKind.PERCENT,
    discountValue: 90,
    wholeInvoice: true,
    onlyWithCard: true,
  },
  {
    ...manual,
    discountId: 7,
    discountName: 'Birthday 20 %',
    discountKind: DiscountKind.PERCENT,
    discountValue: 80,
    wholeInvoice: true,
    onlyWithCard: true,
    isBirthdayDiscount: true,
  },
  {
    ...manual,
    discountId: 8,
    discountName: 'Bonus 3 %',
    discountKind: DiscountKind.PERCENT,
    discountValue: 97,
    wholeInvoice: true,
    onlyWithCard: true,
    discountUseType: DiscountUseType.BONUS,
  },
  {
    ...manual,
    discountType: DiscountType.BY_TIME,
    discountId: 9,
    discountName: 'Welcome back 15 %',
    discountKind: DiscountKind.PERCENT,
    discountValue: 85,
    wholeInvoice: true,
    applyWithCode: true,
  },
  {
    ...manual,
    discountId: 10,
    discountName: 'Harbour club, up to 10 %',
    discountKind: DiscountKind.PERCENT_UP_TO,
    discountValue: 90,
    wholeInvoice: true,
    hidden: true,
  },
];

/**
 * The links by number: the buns go with discount 5, the bonus level with 8, and both the code rule
 * and the code WELCOME15 with 9. Products are looked up by name, so the spelling here has to
 * follow the catalog.
 */
export const priceSeed: Seed = {
  priceClasses: keyed(priceClasses, ({ salePriceGid }) => salePriceGid),
  discounts: keyed(discounts, ({ discountId }) => discountId),
  productDiscounts: [
    [
      1,
      {
        rowId: 1,
        productId: productNamed('Cardamom bun').productId,
        discountId: 5,
        relationStart: null,
        relationEnd: null,
      },
    ],
  ],
  bonusLevels: [[1, { id: 1, discountId: 8, levelSum: 100, levelPercent: 5 }]],
  discountCodeRules: [
    [
      1,
      {
        id: 1,
        isActive: true,
        conditionType: 2,
        minQuantity: 3,
        allowMultipleCodesByQuantity: true,
        maxMultipleCodes: 2,
        discountId: 9,
        description: 'Three cappuccinos, one better next visit',
      },
    ],
  ],
  discountCodeRuleProducts: [[1, { rowId: 1, ruleId: 1, productId: productNamed('Cappuccino').productId }]],
  discountCodeRuleSalepoints: [],
  discountCodes: [['WELCOME15', { discountCode: 'WELCOME15', discountId: 9 }]],
};
