/*
 * Starts a payment in the name of a client or a company picked from a search. Both ways read the
 * invoice afresh, fetch the full record of the one picked, join it to the invoice and only then
 * begin the payment. The answer tells the search whether to close: false when nothing was started,
 * true once the start of the payment has run.
 */
import { PaymentTypeId } from '@/core/constants/enums';
import { PosAction } from '@/core/constants/posActions';
import { addPosErrorLog } from '@/core/log/appLogger';
import type { ThunkAction } from '@/core/store/thunk';
import { showToaster } from '@/core/toaster/toaster';
import { convertTransferClientToClient } from '@/features/clients/actions';
import { requestTransferClient } from '@/features/clients/operations/readClients';
import { RefusedClient } from '@/features/clients/rules/refusedClient';
import type { BusinessClient, ClientCard } from '@/features/clients/types';
import { addClientCardToInvoice } from '@/features/crm/operations/addClientCardToInvoice';
import { getClientCardById } from '@/features/crm/operations/findCard';
import type { AskTerms } from '@/features/crm/operations/selectClientCardForInvoice';
import { selectClientCardForInvoice } from '@/features/crm/operations/selectClientCardForInvoice';
import { selectInvoice } from '@/features/invoice/selectors';
import type { Invoice } from '@/features/invoice/types';
import { addLog } from '@/features/logs/actions';
import { composeLog } from '@/features/logs/rules/composeLog';
import { startPaymentWithType } from '@/features/payment/operations/startPayment';
import { refusalOf } from './rules';

function tellFailure(error: unknown, what: string): void {
  // Nobody waits for the log, so a slow one doesn't hold up the cashier.
  void addPosErrorLog(`${what}: ${error}`);
  // A refused client is logged but gets no general message here.
  if (!(error instanceof RefusedClient)) showToaster('labels.clients.clientAddToInvoiceFailed', { type: 'error' });
}

/**
 * The client whose card pays was found: the card joins the bill, and the payment begins. False leaves the search open.
 * `isByHand` when somebody picked them from a list, for nobody has seen a card then.
 */
export const payWithCardOf =
  (
    { invoiceNo }: Pick<Invoice, 'invoiceNo'>,
    client: ClientCard,
    paymentTypeId: number,
    isByHand: boolean,
    ask: AskTerms,
  ): ThunkAction<Promise<boolean>> =>
  async (dispatch, getState) => {
    // Read from the store by its number, because the invoice handed in may have changed while the
    // search was open.
    const invoice = selectInvoice(getState(), invoiceNo);
    if (!invoice || !client.clientCardId) return false;
    try {
      // The search result gives only the id; the card itself is fetched, and that one is checked
      // and joined.
      const card = await dispatch(getClientCardById(client.clientCardId, invoice));
      // Checked before the card joins, so a refusal leaves the invoice as it was. What comes back
      // is the label of the message to show.
      const refusal = refusalOf(card, paymentTypeId, getState().discounts.discounts);
      if (refusal) {
        showToaster(refusal, { type: 'error' });
        return false;
      }
      await dispatch(selectClientCardForInvoice(card, invoice, ask));
    } catch (error) {
      tellFailure(error, `The card of a client did not join invoice ${invoiceNo}`);
      return false;
    }
    // Logged only after the card has joined, so a pick that was refused or failed leaves no such
    // entry.
    if (isByHand) {
      const description = 'Loyal client selected manually';
      const fields = { description, actionSum: client.clientCardId, invoice: invoiceNo };
      dispatch(addLog(composeLog(PosAction.manualSelectionOfClientCard, fields)));
    }
    // Outside the try, so that trouble with the payment isn't reported as a card that didn't join;
    // such an error goes on to the caller.
    await dispatch(startPaymentWithType(invoice, paymentTypeId));
    return true;
  };

/** The company that pays by transfer was found. */
export const payByTransferOf =
  ({ invoiceNo }: Pick<Invoice, 'invoiceNo'>, company: BusinessClient): ThunkAction<Promise<boolean>> =>
  async (dispatch, getState) => {
    const invoice = selectInvoice(getState(), invoiceNo);
    if (!invoice) return false;
    try {
      // The list of a search doesn't tell everything, such as the company's prices.
      const whole = (await requestTransferClient(company.transferClientId)) ?? company;
      // When the request brings no company, the one from the search joins with what the list told
      // about it.
      await dispatch(addClientCardToInvoice(convertTransferClientToClient(whole), invoice));
    } catch (error) {
      tellFailure(error, 'Error while selecting transfer client for bank transfer');
      return false;
    }
    // Reached only with the company on the invoice, as the catch returns before it.
    await dispatch(startPaymentWithType(invoice, PaymentTypeId.bankTransfer));
    return true;
  };
