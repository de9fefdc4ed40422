import { communicate } from '@/core/api/communicate';
import { officeSaidNo } from '@/core/api/errors';
import type { ApiAnswer, ApiCall } from '@/core/api/types';
import { store } from '@/core/store/holder';
import { findInvoice } from '@/features/invoice/operations/readInvoice';
import type { InvoicePayment } from '@/features/invoice/types';
import { sumOf, tellOfMissingMoney } from '../ended/operations/refusedMoney';

interface Standing {
  invoiceNo: number;
  rowId: number;
}

/** What takes rows and payments off bills, and where these stand. */
const LISTS = new Map<string, 'invoiceRows' | 'payments'>([
  ['Invoices/DeleteInvoiceRow', 'invoiceRows'],
  ['Invoices/UpdateInvoiceRow', 'invoiceRows'],
  ['Invoices/CancelPayments', 'payments'],
]);

/**
 * Takes rows or payments off a bill. Refused, it looks: of what isn't there any more an earlier answer got lost, or another
 * till was first. Gives what the bill keeps because it has ended; rejects while it is open.
 */
export async function takeOffBill<S extends Standing>(call: ApiCall, named: readonly S[]): Promise<readonly S[]> {
  try {
    await communicate({ ...call, data: named, isStatusEnough: true });
    return [];
  } catch (error) {
    const [first] = named;
    const list = LISTS.get(call.url);
    if (!first || !list || !officeSaidNo(error)) throw error;
    const found = await findInvoice(first.invoiceNo);
    const there = new Set(found?.invoice[list]?.map(({ rowId }) => rowId));
    const left = named.filter(({ rowId }) => there.has(rowId));
    if (left.length === 0) return [];
    if (left.length < named.length) return takeOffBill(call, left);
    if (found?.isOpen) throw error;
    return left;
  }
}

/** For the outbox. What a bill keeps may not fit its money, and somebody has to read that. */
export async function communicateOfBills(call: ApiCall): Promise<ApiAnswer<unknown> | undefined> {
  const list = LISTS.get(call.url);
  if (!list) return communicate(call);
  const kept = await takeOffBill(call, call.data as readonly Standing[]);
  const [first] = kept;
  if (first && list === 'payments') {
    store.dispatch(tellOfMissingMoney(first.invoiceNo, -sumOf(kept as readonly InvoicePayment[])));
  } else if (first) store.dispatch({ type: 'EndedBills/CLOSED_TWICE', invoiceNos: [first.invoiceNo] });
  return undefined;
}
