import type { ThunkAction } from '@/core/store/thunk';
import { ANSWER_TIME_LIMIT, withTimeLimit } from '@/core/utils/timeLimit';
import { findInvoice } from '@/features/invoice/operations/readInvoice';
import { headOfCopy } from '@/features/invoice/rules/mergeInvoices';
import type { Invoice, InvoicePayment } from '@/features/invoice/types';
import { chargedFrom } from '../rules/bills';

interface OfficeCopy {
  invoice: Invoice;
  isOpen: boolean;
  /** The room charge that this till has asked for. */
  payment: InvoicePayment | undefined;
}

/** How the back office has a bill, wherever that is by now. Rejects when it can't be asked, or doesn't answer. */
export const readOfficeCopy =
  (invoiceNo: number): ThunkAction<Promise<OfficeCopy | null>> =>
  async (_dispatch, getState) => {
    const found = await withTimeLimit(ANSWER_TIME_LIMIT, () => findInvoice(invoiceNo));
    if (!found) return null;
    const invoice = headOfCopy(found.invoice);
    const payment = invoice.payments.find(chargedFrom(getState().cashpoint.assigned?.cashpointId));
    return { invoice, isOpen: found.isOpen, payment };
  };
