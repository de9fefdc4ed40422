import { statusOf } from '@/core/api/errors';
import { fetchData } from '@/core/api/fetchData';
import { store } from '@/core/store/holder';
import type { RootState } from '@/core/store/state';
import { ANSWER_TIME_LIMIT, withTimeLimit } from '@/core/utils/timeLimit';
import { unsentPayments } from '@/features/invoice/rules/payments';
import { afterPayment } from '@/features/invoice/rules/purse';
import type { InvoicePayment } from '@/features/invoice/types';
import type { BusinessClient, ClientCard } from '../types';

/** What a card is looked up by. */
export interface ClientCardQuery {
  clientCardId?: number;
  cardNo?: string | null;
  identificationCode?: string | null;
  walletPassId?: number;
  walletPassBarcode?: string;
}

/** Readers say "-" for what a card lacks: whoever was once saved with that would be found. */
const isGiven = (value: unknown): boolean => !['', '-', 'undefined', 'null'].includes(`${value}`.trim());

/** Money that left a card at this till, on whatever bill, and may not be off it at the back office. */
const selectUnsent = ({ invoices }: RootState): InvoicePayment[] =>
  [...invoices.headers.values()].flatMap(unsentPayments).filter(({ paymentSum }) => paymentSum > 0);

/** A card as the back office answers it, without what it has paid since. */
export const withoutUnsent = (card: ClientCard, unsent = selectUnsent(store.getState())): ClientCard =>
  unsent.reduce((left, payment) => afterPayment(left, payment, -1), card);

/** The card as the back office has it: it takes what was paid off itself. */
export const withUnsent = (card: ClientCard): ClientCard =>
  selectUnsent(store.getState()).reduce((left, payment) => afterPayment(left, payment, 1), card);

const orNobody = (error: unknown): null => {
  if (statusOf(error) === 404) return null;
  throw error;
};

/**
 * Nothing when nobody has such a card. Rejects when no answer comes in time: money that is to be booked may wait for it, and
 * all other guests for that.
 */
export async function requestClientCard(query: ClientCardQuery): Promise<ClientCard | null> {
  const given = Object.entries(query).filter(([, value]) => isGiven(value));
  if (given.length === 0) return null;
  const encoded = given.map(([name, value]) => [name, encodeURIComponent(`${value}`.trim())]);
  const unsent = selectUnsent(store.getState());
  const card = await withTimeLimit(ANSWER_TIME_LIMIT, (signal) =>
    fetchData<ClientCard | null>('ClientCards/ClientCard', Object.fromEntries(encoded), 'v2', { signal }),
  ).catch(orNobody);
  if (!card?.clientCardId) return null;
  const stillUnsent = selectUnsent(store.getState());
  const hasArrived = ({ clientCardId, rowId }: InvoicePayment): boolean =>
    clientCardId === card.clientCardId && !stillUnsent.some((payment) => payment.rowId === rowId);
  // Nobody can tell whether the answer is from before or after the payment.
  return unsent.some(hasArrived) ? requestClientCard(query) : withoutUnsent(card, stillUnsent);
}

/** Nothing when the back office no longer has the company; rejects when it can't be asked. */
export async function requestTransferClient(transferClientId: number): Promise<BusinessClient | null> {
  const company = await withTimeLimit(ANSWER_TIME_LIMIT, () =>
    fetchData<BusinessClient | null>(`TransferClients/${transferClientId}`),
  ).catch(orNobody);
  return company?.transferClientId ? company : null;
}
