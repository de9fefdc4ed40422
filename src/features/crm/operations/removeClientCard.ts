import type { ThunkAction } from '@/core/store/thunk';
import { changeInvoice } from '@/features/billing/operations/changeInvoice';
import { resetClientCards } from '@/features/clients/actions';
import { revertBonusPointsPaidRows } from '@/features/discounts/operations/bonusPoints';
import type { Invoice } from '@/features/invoice/types';
import { recalculateInvoiceDiscounts } from './attachClient';
import { changeCompany } from './company';
import { billForClient } from './mayJoin';

/** Takes the client off a bill, with all that the bill had from them. Throws `RefusedClient` while nothing may change. */
export const removeClientCard =
  ({ invoiceNo }: Pick<Invoice, 'invoiceNo'>): ThunkAction =>
  (dispatch) => {
    const invoice = dispatch(billForClient(invoiceNo));
    dispatch(resetClientCards());
    dispatch(revertBonusPointsPaidRows({ invoiceNo }));
    if (invoice.transferClientId) dispatch(changeCompany(invoiceNo, null));
    dispatch(changeInvoice({ clientCardId: null, clientName: '', clientCardSnapshot: null }, invoiceNo));
    dispatch(recalculateInvoiceDiscounts({ invoiceNo }));
  };
