import { hasUnsent } from '@/features/invoice/rules/mergeInvoices';
import type { Invoice, InvoiceRow } from '@/features/invoice/types';
import { openCharge } from '@/features/paymentTypes/waysOfPaying';
import { readOrder } from '@/features/printing/otherPos/orderMark';
import { selectIsKitchenWaiting } from '@/features/printing/queue/tickets';
import { WebOrderDeliveryStatus } from '@/features/webOrders/rules/orderStates';
import type { WebOrder } from '@/features/webOrders/types';
import type { BackOffice } from '../../backoffice/backOffice';
import type { Bill, Row } from '../../backoffice/bills';
import type { Machine } from './machine';

const timeOf = ({ lastUpdateTime }: { lastUpdateTime?: string }): number => Date.parse(lastUpdateTime ?? '') || 0;

/** The back office has rows, or changes to them, that the till hasn't heard of; or the till has some that are gone. */
function isOld(known: readonly InvoiceRow[], held: readonly Row[]): boolean {
  const here = new Map(known.map((row) => [row.rowId, row]));
  const there = new Set(held.map(({ rowId }) => rowId));
  const isNews = (row: Row) => {
    const copy = here.get(row.rowId);
    return !copy || timeOf(row) > timeOf(copy.own.before ?? copy);
  };
  return held.some(isNews) || known.some(({ rowId, own }) => own.synced && !there.has(rowId));
}

/** The same for what was paid, or paid back. */
const isPaidOtherwise = (known: Invoice | undefined, { header, cancelledPayments }: Bill): boolean => {
  const ids = new Set(known?.payments.map(({ rowId }) => rowId));
  return header.payments.some(({ rowId }) => !ids.has(rowId)) || [...ids].some((rowId) => rowId in cancelledPayments);
};

/**
 * Bills at which one till worked without knowing what another had done there, as both were open at them, or one was cut
 * off, or slow. The waiters may then contradict each other, and nobody can tell who is right.
 */
export class Meetings {
  readonly unaware = new Set<number>();

  constructor(
    private readonly office: BackOffice,
    private readonly machines: () => readonly Machine[],
  ) {}

  /** Somebody is about to do something to the bill at that till. */
  note(here: Machine, invoiceNo: number): void {
    if (!this.unaware.has(invoiceNo) && this.isUnaware(here, invoiceNo)) this.unaware.add(invoiceNo);
  }

  /** From the till that ordered to the one on which the kitchen's printer hangs. */
  private isOrderOnItsWay(invoiceNo: number): boolean {
    const papers = this.office.tables.all('waitingReceipts').map(({ rawReceipt }) => readOrder(rawReceipt as string[]));
    return papers.some(({ order }) => order.ofBill === invoiceNo);
  }

  private isUnaware(here: Machine, invoiceNo: number): boolean {
    const bill = this.office.tables.get('bills', invoiceNo);
    const { headers } = here.store.getState().invoices;
    const isOver = bill && (bill.header.closed || bill.header.canceled) && !headers.get(invoiceNo)?.closed;
    if (isOver || this.isOrderOnItsWay(invoiceNo)) return true;
    for (const other of this.machines()) {
      if (other === here) continue;
      if (!other.isOn) {
        if (other.knew(invoiceNo)) return true;
        continue;
      }
      const { invoices, webOrders } = other.store.getState();
      // It has accepted the order, and hasn't told the kitchen yet.
      const isAccepting = ({ invoice, orderId, deliveryStatus }: WebOrder) => {
        const acceptance = webOrders.acceptances[orderId];
        const wasSlower = acceptance?.isOnlyClaimed && deliveryStatus === WebOrderDeliveryStatus.inProgress;
        return invoice === invoiceNo && !!acceptance && !wasSlower;
      };
      if (webOrders.webOrders.some(isAccepting)) return true;
      const header = invoices.headers.get(invoiceNo);
      // The guest's room or gift card is being charged there for the bill as it was when the question left, or it is signed.
      if (openCharge(other.store.getState(), invoiceNo) !== null || header?.own.signing) return true;
      if (selectIsKitchenWaiting(other.store.getState(), invoiceNo)) return true;
      if (header && hasUnsent(header)) return true;
      if (!header && invoices.endedHere.includes(invoiceNo)) return true;
    }
    const rows = here.store.getState().invoiceRows.list.get(invoiceNo) ?? [];
    return !!bill && (isOld(rows, bill.rows) || isPaidOtherwise(headers.get(invoiceNo), bill));
  }
}
