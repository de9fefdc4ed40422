import { GDPR_AGREED, GDPR_REFUSED, GDPR_UNANSWERED } from '@/core/constants/codes';
import type { ThunkAction } from '@/core/store/thunk';
import { showToaster } from '@/core/toaster/toaster';
import { requestClientCard } from '@/features/clients/operations/readClients';
import { isUsableHere } from '@/features/clients/rules/client';
import { RefusedClient } from '@/features/clients/rules/refusedClient';
import { selectMustAcceptTerms } from '@/features/clients/selectors';
import type { ClientCard } from '@/features/clients/types';
import type { Invoice } from '@/features/invoice/types';
import type { PlainTranslationKey } from '@/translations/key';
import { addClientCardToInvoice } from './addClientCardToInvoice';
import { updateClientCardRequest } from './saveClient';

/** Answers whether the client agrees; null when nobody has answered. */
export type AskTerms = () => Promise<boolean | null>;

function refuse(message: PlainTranslationKey): never {
  showToaster(message, { type: 'danger' });
  throw new RefusedClient(message);
}

/** While the client read the terms, another till may have changed the card. */
const keepAnswer =
  (card: ClientCard, termsAccepted: number): ThunkAction<Promise<ClientCard>> =>
  async (dispatch) => {
    const now = (await requestClientCard({ clientCardId: card.clientCardId ?? 0 })) ?? card;
    return dispatch(updateClientCardRequest({ ...now, termsAccepted }, { isSilent: true }));
  };

/** The card as it is once its client has agreed to the terms; what they said is kept on it. */
const settleTerms =
  (card: ClientCard, ask: AskTerms): ThunkAction<Promise<ClientCard>> =>
  async (dispatch, getState) => {
    const answered = card.termsAccepted ?? GDPR_UNANSWERED;
    if (!selectMustAcceptTerms(getState()) || answered === GDPR_AGREED) return card;
    const agrees = answered === GDPR_UNANSWERED ? await ask() : false;
    if (agrees === null) throw new RefusedClient('User did not answer to terms and conditions');
    if (answered === GDPR_REFUSED) refuse('labels.clients.termsAndConditions.notAcceptedWarning');
    const saving = dispatch(keepAnswer(card, agrees ? GDPR_AGREED : GDPR_REFUSED));
    if (agrees) return saving;
    saving.catch(() => showToaster('labels.clients.clientCardUpdateFailed', { type: 'error' }));
    return refuse('labels.clients.termsAndConditions.notAcceptedWarning');
  };

/** Puts the client of a card that was found onto a bill, if the card may be used and its client agrees to the terms. */
export const selectClientCardForInvoice =
  (card: ClientCard, invoice: Pick<Invoice, 'invoiceNo'>, ask: AskTerms): ThunkAction<Promise<void>> =>
  async (dispatch) => {
    if (!isUsableHere(card)) refuse('labels.clients.clientCardUseTypeNotSupported');
    await dispatch(addClientCardToInvoice(await dispatch(settleTerms(card, ask)), invoice));
  };
