import { wasRefused } from '@/core/api/errors';
import { fetchData, sendData } from '@/core/api/fetchData';
import type { RootState } from '@/core/store/state';
import { ANSWER_TIME_LIMIT, withTimeLimit } from '@/core/utils/timeLimit';
import { findInvoice } from '@/features/invoice/operations/readInvoice';
import { soundCopy } from '@/features/invoice/operations/soundCopies';
import { selectInvoiceRows } from '@/features/invoice/selectors';
import type { Invoice, InvoiceExtraInfo, ServerInvoice } from '@/features/invoice/types';
import type { OrderMerge, WebOrder } from '@/features/webOrders/types';

export interface Merged {
  invoice: ServerInvoice;
  /** False once its guest has paid for both. */
  isOpen?: boolean;
  addedRowIds: number[];
}

export function mergeOf(state: RootState, order: WebOrder, first: WebOrder, printToKitchen: boolean): OrderMerge {
  const { invoice: invoiceNo } = first;
  const held = selectInvoiceRows(state, order.invoice);
  const ordered = (held.length > 0 ? held : (order.invoiceDto?.rows ?? [])).map(({ rowId, productId }) => ({
    rowId,
    productId,
  }));
  const rowIds = selectInvoiceRows(state, invoiceNo).map(({ rowId }) => rowId);
  return { order, invoiceNo, rowIds, ordered, printToKitchen };
}

/** Waiters may have added to the bill as well; and the order's rows may have got new ids there. */
function findAdded(rows: OrderMerge['ordered'], { rowIds, ordered }: OrderMerge): number[] {
  const added = rows.filter(({ rowId }) => !rowIds.includes(rowId));
  const withSame = (key: 'rowId' | 'productId') =>
    added.filter((row) => ordered.some((each) => each[key] === row[key]));
  const same = withSame('rowId');
  const found = same.length > 0 ? same : withSame('productId');
  return (ordered.length > 0 ? found : added).map(({ rowId }) => rowId);
}

const joinedOrders = ({ extraInfoJson }: Pick<ServerInvoice, 'extraInfoJson'>): readonly number[] =>
  extraInfoJson?.webOrder?.joinedOrders ?? [];

/** Tells all tills that the kitchen hears of the later order. */
export const withJoined = (header: Invoice, orderId: number): InvoiceExtraInfo => {
  const { extraInfoJson } = header;
  const joined = [...joinedOrders(header), orderId];
  return { ...extraInfoJson, webOrder: { ...extraInfoJson?.webOrder, joinedOrders: joined } };
};

/** For an order that has left the list: the first bill tells what came onto it. Nothing when another till has seen to it. */
export async function readMerged(merge: OrderMerge): Promise<Merged | null> {
  const found = await withTimeLimit(ANSWER_TIME_LIMIT, () => findInvoice(merge.invoiceNo));
  if (!found || found.invoice.canceled || joinedOrders(found.invoice).includes(merge.order.orderId)) return null;
  const addedRowIds = findAdded(found.invoice.invoiceRows ?? [], merge);
  return addedRowIds.length > 0 ? { ...found, addedRowIds } : null;
}

/** Nothing while the later order still stands by itself. */
export async function findMerged(merge: OrderMerge): Promise<Merged | null> {
  const orders = await withTimeLimit(ANSWER_TIME_LIMIT, () => fetchData<WebOrder[] | null>('SharedOrders'));
  return orders?.some(({ orderId }) => orderId === merge.order.orderId) ? null : readMerged(merge);
}

/** Both orders on one bill. A second try is refused when the first one, which had no answer, arrives before it. */
export async function sendMerge(merge: OrderMerge, first: WebOrder, isSecondTry: boolean): Promise<Merged> {
  const body = { sourceOrderId: merge.order.orderId, destinationOrderId: first.orderId };
  try {
    const merged = await withTimeLimit(ANSWER_TIME_LIMIT, (signal) =>
      sendData<Merged>('post', 'SharedOrders/Merge', body, { signal }),
    );
    return { ...merged, invoice: soundCopy(merged.invoice) };
  } catch (error) {
    const isSure = wasRefused(error) && !isSecondTry;
    const found = isSure ? null : await findMerged(merge).catch(() => null);
    if (!found) throw error;
    return found;
  }
}
