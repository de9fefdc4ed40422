import { roundQuantity } from '@/core/utils/numbers';
import { actionTime } from '@/core/utils/timeStamps';
import type { Products } from '@/features/catalog/stateTypes';
import { withNewIds } from '@/features/invoice/rules/families';
import { setHasTare, setLastRow } from '@/features/invoice/rules/rowStatus';
import type { InvoiceRow } from '@/features/invoice/types';

/** A row of a closed bill as the back office gives it back. */
export type ClosedRow = Pick<
  InvoiceRow,
  'rowId' | 'productId' | 'quantity' | 'discountPrice' | 'plannedPrice' | 'masterRowId' | 'vat' | 'priceClass'
> & {
  /** What was given back before. */
  canceledQuantity?: number | null;
  hasChildren?: boolean;
};

/** What the guest gives back of a row, and why. */
export interface CreditChoice {
  rowId: number;
  quantity: number;
  specialWish?: string | null;
}

export interface CreditBill {
  invoiceNo: number;
  vxUserId: number;
  firstRowId: number;
  products: Products;
  now: number;
}

/** So far apart that the rows keep their order. */
const APART = 10;

function statusOf({ hasChildren, productId }: ClosedRow, products: Products): number {
  const { productTareId, productTareQty } = products[productId] ?? {};
  return hasChildren && productTareId && productTareQty ? setHasTare(setLastRow(0)) : setLastRow(0);
}

/** The rows by which a closed bill's rows are given back, wholly or in part. */
export function creditRows(choices: readonly CreditChoice[], closed: readonly ClosedRow[], bill: CreditBill) {
  const { invoiceNo, vxUserId, products, firstRowId, now } = bill;
  const rows = choices.flatMap(({ rowId, quantity, specialWish }, at) => {
    const row = closed.find((each) => each.rowId === rowId);
    if (!row) return [];
    const { productId, discountPrice, plannedPrice, vat, priceClass, masterRowId } = row;
    return {
      ...{ rowId, invoiceNo, productId, discountPrice, plannedPrice, vat, priceClass, masterRowId, vxUserId },
      clientId: 1,
      mealCourse: 0,
      quantity: -quantity,
      toLogicPrinter: -quantity,
      specialWish: specialWish ? [specialWish] : [],
      discountEnabled: false,
      discounts: [],
      originalDocRowId: rowId,
      rowStatus: statusOf(row, products),
      hasSides: !!row.hasChildren,
      minQuantity: roundQuantity((row.canceledQuantity ?? 0) - row.quantity),
      addedTime: actionTime(now + at * APART),
    };
  });
  return withNewIds(rows, firstRowId);
}
