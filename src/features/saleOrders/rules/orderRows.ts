import { roundQuantity } from '@/core/utils/numbers';
import type { RowDiscount } from '@/features/discounts/types';
import { setPaid } from '@/features/invoice/rules/rowStatus';
import type { InvoiceRow } from '@/features/invoice/types';
import type { SaleOrderRow } from '../types';

type RowOfOrder = Partial<InvoiceRow> & Pick<InvoiceRow, 'productId'>;

const common = { clientId: 1, mealCourse: 0, specialWish: null, canChange: 3 };

/** The prices were agreed on: nobody changes them, unless the shop wants it so. */
const agreed = { rowStatus: setPaid(0), discountEnabled: false };
const changeable = { rowStatus: 0, discountEnabled: true };

function discountsOf({ discountId, plannedPrice, salePrice, quantity }: SaleOrderRow): RowDiscount[] {
  if (!discountId) return [];
  const discountWin = roundQuantity((plannedPrice - salePrice) * quantity);
  return [{ cardType: 0, discountCard: '', discountId, discountWin }];
}

export const orderRows = (rows: readonly SaleOrderRow[], mayChange: boolean): RowOfOrder[] =>
  rows.map((row) => ({
    ...common,
    ...(mayChange ? changeable : agreed),
    productId: row.productId,
    quantity: row.quantity,
    toLogicPrinter: row.quantity,
    priceClass: row.salePriceGID,
    plannedPrice: row.plannedPrice,
    discountPrice: row.salePrice,
    vat: row.vat,
    discounts: discountsOf(row),
  }));

/** What was paid in advance comes off the bill as a product given back. */
export const prepaymentRow = (
  productId: number,
  paidSum: number,
  price: Pick<InvoiceRow, 'priceClass' | 'vat'>,
): RowOfOrder => ({
  ...common,
  ...agreed,
  ...price,
  productId,
  quantity: -1,
  toLogicPrinter: 0,
  plannedPrice: paidSum,
  discountPrice: paidSum,
  discounts: [],
});
