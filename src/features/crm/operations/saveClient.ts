import { sendData } from '@/core/api/fetchData';
import { PosAction } from '@/core/constants/posActions';
import { addPosErrorLog } from '@/core/log/appLogger';
import type { ThunkAction } from '@/core/store/thunk';
import { showToaster } from '@/core/toaster/toaster';
import { convertTransferClientToClient } from '@/features/clients/actions';
import { withoutUnsent, withUnsent } from '@/features/clients/operations/readClients';
import { fullName } from '@/features/clients/rules/client';
import { RefusedClient } from '@/features/clients/rules/refusedClient';
import type { BusinessClient, ClientCard, SelectedClient } from '@/features/clients/types';
import { activeInvoice } from '@/features/invoice/activeInvoiceStore';
import { selectInvoice } from '@/features/invoice/selectors';
import type { Invoice } from '@/features/invoice/types';
import { addLog } from '@/features/logs/actions';
import { composeLog } from '@/features/logs/rules/composeLog';
import { addClientCardToInvoice } from './addClientCardToInvoice';
import { refreshCard, refreshCompany } from './loadInvoiceClient';

type Bill = Pick<Invoice, 'invoiceNo'> | null;

const describe = (card: ClientCard): string => `${card.card ?? ''} (${card.clientCardId}) ${fullName(card)}`;

/** They exist now, whether the bill can take them or not: why it can't is told by itself. */
export const joinNew =
  (client: SelectedClient, invoice: Bill, isUseKnown: boolean): ThunkAction =>
  (dispatch) => {
    if (!invoice) return;
    dispatch(addClientCardToInvoice(client, invoice, isUseKnown)).catch((error) => {
      void addPosErrorLog(`A new client did not join invoice ${invoice.invoiceNo}: ${error}`);
      if (!(error instanceof RefusedClient)) showToaster('labels.clients.clientAddToInvoiceFailed', { type: 'error' });
    });
  };

/** Readers give "-" for a number that a card lacks; saved, it would be the number of many. */
const withoutDash = (data: Partial<ClientCard>): Partial<ClientCard> =>
  data.card?.trim() === '-' ? { ...data, card: null } : data;

/** Rejects while nobody knows whether the card was made. A bill gets the new client at once. */
export const createNewClientCardRequest =
  (data: Partial<ClientCard>, invoice: Bill): ThunkAction<Promise<ClientCard>> =>
  async (dispatch) => {
    const card = await sendData<ClientCard>('post', 'ClientCards/AddCard', withoutDash(data));
    const log = { description: `New clientcard: ${describe(card)}`, quantity: card.clientCardId ?? 0 };
    dispatch(addLog(composeLog(PosAction.newClientCard, log)));
    dispatch(joinNew(card, invoice, true));
    return card;
  };

export const createNewBusinessClient =
  (data: Partial<BusinessClient>, invoice: Bill): ThunkAction<Promise<BusinessClient>> =>
  async (dispatch) => {
    const company = await sendData<BusinessClient>('post', 'TransferClients', data);
    const description = `New business client: ${company.transferClientName} (${company.transferClientId})`;
    dispatch(addLog(composeLog(PosAction.newClient, { description })));
    dispatch(joinNew(convertTransferClientToClient(company), invoice, false));
    return company;
  };

async function save<T>(url: string, data: unknown, isSilent: boolean): Promise<T> {
  try {
    const saved = await sendData<T>('put', url, data);
    if (!isSilent) showToaster('labels.clients.clientCardUpdateSuccess', { type: 'success' });
    return saved;
  } catch (error) {
    if (!isSilent) showToaster('labels.clients.clientCardUpdateFailed', { type: 'error' });
    throw error;
  }
}

interface SavingCard {
  /** The waiter did something else, by which the card changed. */
  isSilent?: boolean;
  areDiscountsChanged?: boolean;
}

/** Saves a card. The bill on the screen goes by it at once, if it is that client's. */
export const updateClientCardRequest =
  (
    data: ClientCard,
    { isSilent = false, areDiscountsChanged = false }: SavingCard = {},
  ): ThunkAction<Promise<ClientCard>> =>
  async (dispatch) => {
    const sent = withoutDash(withUnsent(data));
    const card = withoutUnsent(await save<ClientCard>('ClientCards/UpdateCard', sent, isSilent));
    const log = { description: `Clientcard changed: ${describe(card)}`, quantity: card.clientCardId ?? 0 };
    dispatch(addLog(composeLog(PosAction.editClientCard, log)));
    if (areDiscountsChanged) {
      const description = (card.clientLoyaltyDiscounts ?? []).map(({ discountId }) => discountId).join(',');
      dispatch(addLog(composeLog(PosAction.clientDiscountsChanged, { description })));
    }
    const { openInvoiceNo } = activeInvoice();
    if (openInvoiceNo) dispatch(refreshCard(openInvoiceNo, card));
    return card;
  };

export const updateBusinessClientRequest =
  (data: BusinessClient): ThunkAction<Promise<BusinessClient>> =>
  async (dispatch, getState) => {
    const company = await save<BusinessClient>('TransferClients', data, false);
    const { openInvoiceNo } = activeInvoice();
    if (openInvoiceNo) {
      const onBill = selectInvoice(getState(), openInvoiceNo)?.own.company;
      dispatch(refreshCompany(openInvoiceNo, company, onBill?.paysForCard));
    }
    return company;
  };
