import { PaymentTypeId } from '@/core/constants/enums';
import { PosAction } from '@/core/constants/posActions';
import { addPosErrorLog } from '@/core/log/appLogger';
import { service } from '@/core/services';
import type { ThunkAction } from '@/core/store/thunk';
import { showToaster } from '@/core/toaster/toaster';
import { addTransferClientToStore, convertTransferClientToClient } from '@/features/clients/actions';
import type { BusinessClient, ClientCard } from '@/features/clients/types';
import { selectInvoice } from '@/features/invoice/selectors';
import type { Invoice } from '@/features/invoice/types';
import { addLog } from '@/features/logs/actions';
import { composeLog } from '@/features/logs/rules/composeLog';
import { startPaymentWithType } from '@/features/payment/operations/startPayment';
import { refusalOf } from './rules';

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
  ): ThunkAction<Promise<boolean>> =>
  async (dispatch, getState) => {
    const clients = service('paymentClients');
    const invoice = selectInvoice(getState(), invoiceNo);
    if (!clients || !invoice || !client.clientCardId) return false;
    try {
      const card = await clients.getClientCardById(client.clientCardId, invoice);
      const refusal = refusalOf(card, paymentTypeId, getState().discounts.discounts);
      if (refusal) {
        showToaster(refusal, { type: 'error' });
        return false;
      }
      await clients.addClientCardToInvoice(card, invoice);
    } catch (error) {
      void addPosErrorLog(`The card of a client did not join invoice ${invoiceNo}: ${error}`);
      return false;
    }
    if (isByHand) {
      const description = 'Loyal client selected manually';
      const fields = { description, actionSum: client.clientCardId, invoice: invoiceNo };
      dispatch(addLog(composeLog(PosAction.manualSelectionOfClientCard, fields)));
    }
    await dispatch(startPaymentWithType(invoice, paymentTypeId));
    return true;
  };

/** The company that pays by transfer was found. */
export const payByTransferOf =
  ({ invoiceNo }: Pick<Invoice, 'invoiceNo'>, company: BusinessClient): ThunkAction<Promise<boolean>> =>
  async (dispatch, getState) => {
    const clients = service('paymentClients');
    const invoice = selectInvoice(getState(), invoiceNo);
    if (!clients || !invoice) return false;
    dispatch(addTransferClientToStore(company));
    try {
      await clients.addClientCardToInvoice(convertTransferClientToClient(company), invoice);
    } catch (error) {
      void addPosErrorLog(
        `Error while selecting transfer client for bank transfer: ${(error as Error)?.message ?? ''}`,
      );
      return false;
    }
    await dispatch(startPaymentWithType(invoice, PaymentTypeId.bankTransfer));
    return true;
  };
