import { store } from '@/core/store/holder';
import { actionTime } from '@/core/utils/timeStamps';
import { addInvoice } from '@/features/billing/operations/addInvoice';
import { takeRowIds } from '@/features/counters/operations/rowIds';
import { addRowsBulk } from '@/features/invoice/actions';

export interface Sale {
  productId: number;
  price: number;
  quantity?: number;
}

/** A new bill with this product on it, at a price that suits the test. */
export async function sell({ productId, price, quantity = 1 }: Sale): Promise<number> {
  const { activeWaiter } = store.getState().waiter;
  const invoiceNo = await store.dispatch(addInvoice('5', activeWaiter?.vxUserId ?? 0));
  const rowId = store.dispatch(takeRowIds(1));
  const product = { productId, quantity, plannedPrice: price, discountPrice: price, vat: 24 };
  store.dispatch(addRowsBulk([{ rowId, invoiceNo, ...product, addedTime: actionTime() }], invoiceNo));
  return invoiceNo;
}
