import { byActionWord } from '@/core/hub/byActionWord';
import type { RootState } from '@/core/store/state';
import type { ThunkAction } from '@/core/store/thunk';
import type { InvoiceRow, ServerInvoice } from '@/features/invoice/types';
import { handleClosedElsewhere } from './serverCopies';

/** Messages may come after the one that took the bill away, or without a word on which bill they mean. */
const mayExist = ({ invoices }: RootState, invoiceNo: number | undefined): boolean =>
  !!invoiceNo &&
  (invoices.headers.has(invoiceNo) ||
    !(invoices.endedHere.includes(invoiceNo) || invoices.endedElsewhere.includes(invoiceNo)));

const takeCopy =
  (type: 'Socket/OPEN_INVOICE' | 'Socket/GOT_INVOICE', payload: ServerInvoice): ThunkAction =>
  (dispatch, getState) => {
    if (mayExist(getState(), payload.invoiceNo)) dispatch({ type, payload });
  };

const takeRows =
  (rows: readonly InvoiceRow[]): ThunkAction =>
  (dispatch, getState) => {
    const payload = rows.filter(({ invoiceNo }) => mayExist(getState(), invoiceNo));
    if (payload.length > 0) dispatch({ type: 'Socket/GOT_INVOICE_ROW', payload });
  };

/** What another cashpoint or the back office did to a bill. */
export const handleInvoiceChange = byActionWord<ServerInvoice>(
  {
    delete: ({ invoiceNo }) => handleClosedElsewhere(invoiceNo),
    open: (invoice) => takeCopy('Socket/OPEN_INVOICE', invoice),
    close: ({ invoiceNo, currentlyOpenedInPos = '' }) => ({
      type: 'Socket/CLOSE_INVOICE',
      payload: { invoiceNo, currentlyOpenedInPos },
    }),
  },
  (invoice) => takeCopy('Socket/GOT_INVOICE', invoice),
);

/** What another cashpoint or the back office did to rows of bills. */
export const handleInvoiceRowChange = byActionWord<InvoiceRow[]>(
  {
    delete: (payload) => ({ type: 'Socket/DELETE_INVOICE_ROW', payload }),
    insert: (content) => takeRows((content as unknown as { invoiceRows?: InvoiceRow[] }).invoiceRows ?? []),
  },
  takeRows,
);
