import { store } from '@/core/store/holder';
import { actionTime } from '@/core/utils/timeStamps';
import { takeRowIds } from '@/features/counters/operations/rowIds';
import { addRowsBulk } from '@/features/invoice/actions';
import { addInvoice } from '@/features/invoice/operations/addInvoice';

export interface Sale {
  productId: number;
  price: number;
  quantity?: number;
  /** Sold with the one before. */
  isSide?: boolean;
}

/** A new bill with these products on it. */
export async function sell(sales: Sale[]): Promise<number> {
  const { activeWaiter } = store.getState().waiter;
  const invoiceNo = await store.dispatch(addInvoice('5', activeWaiter?.vxUserId ?? 0));
  const first = store.dispatch(takeRowIds(sales.length));
  const rows = sales.map(({ productId, price, quantity = 1, isSide }, at) => ({
    ...{ rowId: first + at, invoiceNo, productId, quantity, plannedPrice: price, discountPrice: price, vat: 24 },
    addedTime: actionTime(Date.now() + at),
    masterRowId: isSide ? first + at - 1 : null,
    hasSides: !!sales[at + 1]?.isSide,
  }));
  store.dispatch(addRowsBulk(rows, invoiceNo));
  return invoiceNo;
}
