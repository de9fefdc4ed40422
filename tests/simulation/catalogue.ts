import { reducers } from '@/app/reducers';
import { DiscountKind, DiscountType, DiscountUseType } from '@/core/constants/enums';
import type { ModifierGroup, Product, SelectedModifiers } from '@/features/catalog/types';
import { NO_CARD } from '@/features/clients/rules/noCard';
import type { Discount } from '@/features/discounts/types';

const product = (productId: number, fields: Partial<Product> = {}): Product => ({
  productId,
  productName: `Product ${productId}`,
  productGroupId: 1 + (productId % 2),
  productTypeId: 0,
  ...fields,
});

/** Nobody cooks or pours these for themselves. */
const ON_ITS_OWN = { productGroupId: 9 };
const DEPOSIT = product(21, ON_ITS_OWN);
export const SIDES = [product(31, ON_ITS_OWN), product(32, ON_ITS_OWN)];

/** What the guests pay for being served, where they do. */
export const CHARGE = product(41, ON_ITS_OWN);
export const isCharge = ({ productId }: Pick<Product, 'productId'>): boolean => productId === CHARGE.productId;

/** Comes with two side dishes. */
export const DISH = product(11);

/** The price of a product is its number. One is sold with a deposit. */
export const menu: readonly Product[] = [
  ...[1, 2, 3, 5, 7, 9].map((productId) => product(productId)),
  product(4, { productTareId: DEPOSIT.productId, productTareQty: 1 }),
  DISH,
];

const GROUP = { id: 1, type: 1, selectionOrder: 1, modifierRows: [] } as unknown as ModifierGroup;

export const sidesOfDish = (wish: string): SelectedModifiers => ({
  [GROUP.id]: [
    { id: 1, modifierId: GROUP.id, quantity: null, noteText: wish },
    ...SIDES.map(({ productId }) => ({ id: productId, modifierId: GROUP.id, productId, price: 1, quantity: 1 })),
  ],
});

const start = { type: '@@start' } as never;

const products = {
  ...reducers.products(undefined, start),
  products: Object.fromEntries([...menu, DEPOSIT, ...SIDES, CHARGE].map((each) => [each.productId, each])),
  modifiers: { [GROUP.id]: GROUP },
  productPrinters: [1, 2].map((id) => ({ rowId: id, productGroupId: id, kitchenPrinterId: id })),
};

/** What a waiter gives for a whole bill. No other takes as much off. */
export const STAFF_PRICE = {
  discountId: 2,
  discountName: 'Staff price',
  discountType: DiscountType.MANUAL,
  discountUseType: DiscountUseType.DISCOUNT,
  discountKind: DiscountKind.PERCENT,
  discountValue: 50,
  wholeInvoice: true,
  validDays: [1, 2, 3, 4, 5, 6, 7],
  relationType: 0,
} as unknown as Discount;

/** What a regular guest gets with their card: less than the staff price, more than any other. */
const REGULARS = {
  ...STAFF_PRICE,
  discountId: 3,
  discountName: 'Regulars',
  discountValue: 70,
  onlyWithCard: true,
} as unknown as Discount;

export const guests = [1, 2, 3].map((clientCardId) => ({
  ...NO_CARD,
  clientCardId,
  firstName: `Guest ${clientCardId}`,
  clientLoyaltyDiscounts: [{ discountId: REGULARS.discountId, priority: 1 }],
}));

/** They get the same. */
export const companies = [1, 2].map((transferClientId) => ({
  transferClientId,
  transferClientName: `Company ${transferClientId}`,
  discountId: REGULARS.discountId,
}));

const discounts = {
  ...reducers.discounts(undefined, start),
  discounts: [
    STAFF_PRICE,
    REGULARS,
    {
      discountId: 1,
      discountName: 'Three of a kind',
      discountType: 2,
      discountKind: 1,
      discountValue: 80,
      disQuantity: 3,
      validDays: [1, 2, 3, 4, 5, 6, 7],
      relationType: 0,
    },
  ],
};

/** Nobody is charged for being served while no prices are in force. */
const PRICES = { salePriceGid: 1, prices: {}, validSalePriceGroup: { validDays: [1, 2, 3, 4, 5, 6, 7] } };

/** The same for the whole evening: something to sell, and a discount to work out after each change. */
export function masterData(hasPrices: boolean) {
  const offers = hasPrices ? { ...discounts, salePriceGroupsWithPrices: { 1: PRICES } } : discounts;
  return { products: () => products, discounts: () => offers };
}
