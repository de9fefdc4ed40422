import type { ThunkAction } from '@/core/store/thunk';
import { showToaster } from '@/core/toaster/toaster';
import { changeInvoice } from '@/features/billing/operations/changeInvoice';
import { addPrivateClientToStore } from '@/features/clients/actions';
import { cardOfInvoice, fullName, isClientTransferClient } from '@/features/clients/rules/client';
import { buildClientCardSnapshot } from '@/features/clients/rules/invoiceClient';
import type { ClientCard, SelectedClient } from '@/features/clients/types';
import { revertBonusPointsPaidRows } from '@/features/discounts/operations/bonusPoints';
import { calculateDiscounts } from '@/features/discounts/operations/calculateDiscounts';
import { activeInvoice } from '@/features/invoice/activeInvoiceStore';
import { selectInvoice, selectInvoiceRows } from '@/features/invoice/selectors';
import type { Invoice } from '@/features/invoice/types';
import { changeCompany } from './company';

type BillNo = Pick<Invoice, 'invoiceNo'>;

/** Works out what a bill costs for the client that it has now. */
export const recalculateInvoiceDiscounts =
  ({ invoiceNo }: BillNo): ThunkAction =>
  (dispatch, getState) => {
    const state = getState();
    dispatch(calculateDiscounts(selectInvoiceRows(state, invoiceNo), selectInvoice(state, invoiceNo)));
  };

/** What the bill says of its client's card: who it is, and what holds for them offline. */
export const headOfClient = (card: ClientCard) => ({
  clientCardId: card.clientCardId,
  clientName: fullName(card),
  clientCardSnapshot: buildClientCardSnapshot(card),
});

export function isOtherBillShown(invoiceNo: number): boolean {
  const { openInvoiceNo } = activeInvoice();
  return openInvoiceNo !== null && openInvoiceNo !== invoiceNo;
}

/** The till works with the client of the bill on the screen. A company leaves the card that the bill has there. */
const selectFor =
  (client: SelectedClient, invoice: Invoice): ThunkAction =>
  (dispatch, getState) => {
    const hasCard = !!invoice.clientCardId && !!cardOfInvoice(getState().clientCards.selectedClient, invoice);
    if (isOtherBillShown(invoice.invoiceNo) || (isClientTransferClient(client) && hasCard)) return;
    dispatch(addPrivateClientToStore(client));
  };

const attachCard =
  (card: ClientCard, invoice: Invoice): ThunkAction =>
  (dispatch) => {
    const { invoiceNo, clientCardId } = invoice;
    // The points of the card before pay for nothing on this one's bill.
    if (clientCardId && clientCardId !== card.clientCardId) dispatch(revertBonusPointsPaidRows(invoice));
    dispatch(changeInvoice(headOfClient(card), invoiceNo));
    const { transferClientId, transferClient } = card;
    const { company } = invoice.own;
    if (transferClientId && transferClientId !== invoice.transferClientId) {
      dispatch(changeCompany(invoiceNo, transferClient ?? { transferClientId }, card.clientCardId));
    } else if (!transferClientId && company?.paysForCard && company.paysForCard !== card.clientCardId) {
      dispatch(changeCompany(invoiceNo, null));
    }
  };

/** Puts a client on a bill, with their discounts and prices. It refuses nobody: ask `addClientCardToInvoice` for that. */
export const attachClientToInvoice =
  (client: SelectedClient, { invoiceNo }: BillNo): ThunkAction =>
  (dispatch, getState) => {
    const invoice = selectInvoice(getState(), invoiceNo);
    if (!invoice) return;
    dispatch(selectFor(client, invoice));
    if (isClientTransferClient(client)) dispatch(changeCompany(invoiceNo, client.transferClient));
    else dispatch(attachCard(client, invoice));
    const isCompany = isClientTransferClient(client);
    const clientName = isCompany ? (client.transferClient.transferClientName ?? '') : fullName(client);
    showToaster('labels.clients.clientAddedToInvoice', { type: 'success', i18nOptions: { clientName } });
    // Such as an allergy, which whoever serves them must know.
    const message = isCompany ? '' : client.infoMessage?.trim();
    if (message) showToaster(message, { type: 'warning', disableTranslate: true, duration: 10_000 });
    dispatch(recalculateInvoiceDiscounts({ invoiceNo }));
  };
