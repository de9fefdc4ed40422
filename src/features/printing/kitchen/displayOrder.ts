import type { RootState } from '@/core/store/state';
import { actionTime } from '@/core/utils/timeStamps';
import type { Invoice } from '@/features/invoice/types';
import type { KdsSendRecord } from '@/features/kds/types';
import { selectDineMode } from '@/features/webOrders/selectors';
import { wishLines } from '../receipt/specialWish';
import { orderingWaiter } from './keywords';
import type { KitchenTicket } from './types';

interface DisplayedOrder {
  invoice: Invoice;
  queueNumber: string;
  isCancel: boolean;
}

/** One kitchen printer's part of an order, for the display that hangs beside it. */
export function displayOrder(state: RootState, ticket: KitchenTicket, order: DisplayedOrder): KdsSendRecord {
  const { invoice, queueNumber, isCancel } = order;
  const waiter = orderingWaiter(state, invoice);
  return {
    addedTime: actionTime(),
    kitchenPrinterId: ticket.printer.kitchenPrinterId,
    deleted: isCancel,
    invoice: invoice.invoiceNo,
    tableNr: invoice.tableId ?? '',
    queueNumber,
    userFirstName: waiter?.firstName ?? '-',
    userLastName: waiter?.lastName ?? ' ',
    feature: invoice.feature ?? '',
    clientName: invoice.clientName ?? '',
    dineModeName: selectDineMode(state, invoice.invoiceDineMode)?.dineModeName ?? '',
    kitchenOrderRows: ticket.rows.map(({ row, printQuantity, measureUnit, ...keywords }) => ({
      invRowId: row.rowId,
      productId: row.productId,
      productName: String(keywords['{productName}']),
      quantity: printQuantity,
      specialWish: wishLines(row).join(', '),
      measureUnit,
      mealCourse: row.mealCourse,
    })),
  };
}
