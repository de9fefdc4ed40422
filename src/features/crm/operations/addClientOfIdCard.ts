import { GDPR_AGREED } from '@/core/constants/codes';
import { addPosLog } from '@/core/log/appLogger';
import type { ThunkAction } from '@/core/store/thunk';
import { requestClientCard } from '@/features/clients/operations/readClients';
import { isUsableHere } from '@/features/clients/rules/client';
import { selectMustAcceptTerms } from '@/features/clients/selectors';
import { selectInvoice } from '@/features/invoice/selectors';
import type { Invoice } from '@/features/invoice/types';
import { addClientCardToInvoice } from './addClientCardToInvoice';

/**
 * The guest who is about to pay by card may be a client, whose discounts then hold. Nobody is asked anything now, and
 * whatever is in the way leaves the payment as it is.
 */
export const addClientOfIdCard =
  (
    { invoiceNo }: Pick<Invoice, 'invoiceNo'>,
    read: { cardNo: string; identificationCode: string },
  ): ThunkAction<Promise<void>> =>
  async (dispatch, getState) => {
    const { clientCardId, transferClientId } = selectInvoice(getState(), invoiceNo) ?? {};
    if (clientCardId || transferClientId) return;
    try {
      const card = await requestClientCard(read);
      if (!card || !isUsableHere(card)) return;
      if (selectMustAcceptTerms(getState()) && card.termsAccepted !== GDPR_AGREED) return;
      await dispatch(addClientCardToInvoice(card, { invoiceNo }));
    } catch (error) {
      void addPosLog(`The client whose card the terminal read is not on invoice ${invoiceNo}: ${error}`);
    }
  };
