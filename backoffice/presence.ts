import { billHeader, isOpen } from './bills';
import type { Call } from './call';
import type { Tables } from './tables';

/** A cashpoint shows one bill at a time; the others see which. */
export function showBill(tables: Tables, cashpointId: number, invoiceNo: number, tell: Call['tell']): void {
  const shown = tables.get('shownBills', cashpointId);
  if (shown?.invoiceNo === invoiceNo) return;
  leaveBill(tables, cashpointId, tell);
  const bill = tables.get('bills', invoiceNo);
  if (!bill || !isOpen(bill)) return;
  tables.put('shownBills', cashpointId, { cashpointId, invoiceNo });
  tell({ event: 'invoice', action: 'Open', content: billHeader(tables, bill) });
}

export function leaveBill(tables: Tables, cashpointId: number, tell: Call['tell']): void {
  const shown = tables.get('shownBills', cashpointId);
  if (!shown) return;
  tables.remove('shownBills', cashpointId);
  const bill = tables.get('bills', shown.invoiceNo);
  if (!bill || !isOpen(bill)) return;
  const { invoiceNo, currentlyOpenedInPos } = billHeader(tables, bill);
  tell({ event: 'invoice', action: 'Close', content: { invoiceNo, currentlyOpenedInPos } });
}
