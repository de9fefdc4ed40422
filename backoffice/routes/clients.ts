import { NO_CARD } from '@/features/clients/rules/noCard';
import type { BusinessClient, ClientCard } from '@/features/clients/types';
import type { Call, Routes } from '../call';
import { integer, Refusal, record, text } from '../call';
import { changed } from '../changes';
import { cardNow } from '../purses';
import type { TableRows } from '../tables';

declare module '../tables' {
  interface TableRows {
    clientCards: ClientCard & { clientCardId: number };
    businessClients: BusinessClient;
  }
}

type CardRecord = TableRows['clientCards'];

const contains = (values: (string | null | undefined)[], word: string) =>
  values.some((value) => value?.toLowerCase().includes(word));

function page<T>({ query }: Call, found: T[]): T[] {
  const size = integer(query.get('resultsPerPage') ?? 50, 'resultsPerPage');
  const start = (integer(query.get('pageNumber') ?? 1, 'pageNumber') - 1) * size;
  return found.slice(start, start + size);
}

const PRIVATE = 1;
const BUSINESS = 2;

const searchWord = ({ query }: Call) => (query.get('searchWord') ?? '').trim().toLowerCase();

const spaceless = (text: string | null | undefined) => text?.replaceAll(' ', '');

function cardsWith({ tables }: Call, word: string) {
  return tables.all('clientCards').filter(({ firstName, lastName, card, phone, mail, identificationCode }) => {
    const texts = [`${firstName} ${lastName}`, card, phone, mail, identificationCode];
    return contains(texts, word) || contains([spaceless(phone)], spaceless(word) ?? word);
  });
}

const companiesWith = ({ tables }: Call, word: string) =>
  tables
    .all('businessClients')
    .filter(({ transferClientName, transferClientBusinessCode }) =>
      contains([transferClientName, transferClientBusinessCode], word),
    );

/** People and companies in one list, or only those of one kind. */
function searchClients(call: Call) {
  const kind = integer(call.query.get('clientType') ?? 0, 'clientType');
  const word = searchWord(call);
  const people = kind === BUSINESS ? [] : cardsWith(call, word);
  const companies = kind === PRIVATE ? [] : companiesWith(call, word);
  const found = page<BusinessClient | CardRecord>(call, [...companies, ...people]);
  return { clientCards: found.map((client) => ('clientCardId' in client ? cardNow(call.tables, client) : client)) };
}

const searchBusinessClients = (call: Call) => page(call, companiesWith(call, searchWord(call)));

/** By the card's number or id, the person's identity code or the pass in their phone; nothing when nobody is found. */
function findCard({ tables, query }: Call) {
  const cardNo = query.get('cardNo');
  const code = query.get('identificationCode');
  const id = Number(query.get('clientCardId'));
  const passId = Number(query.get('walletPassId') ?? query.get('walletPassBarcode')?.slice(3));
  const found = tables.all('clientCards').find((client) => {
    return (
      (id && client.clientCardId === id) ||
      (passId && client.walletPassId === passId) ||
      (cardNo && client.card === cardNo) ||
      (code && client.identificationCode === code)
    );
  });
  return found && cardNow(tables, found);
}

function businessClient({ tables, params }: Call) {
  const client = tables.get('businessClients', integer(params.id, 'id'));
  if (!client) throw new Refusal(404, 'TransferClient_NotFound', 'There is no such client');
  return client;
}

const HOUR = 3_600_000;

/** Counts a use of a card; one that still has to rest is refused. */
function useCard({ tables, params, now }: Call) {
  const clientCardId = integer(params.clientCardId, 'clientCardId');
  const client = tables.get('clientCards', clientCardId);
  if (!client) throw new Refusal(404, 'ClientCard_NotFound', 'There is no such client card');
  const hours = tables.all('configuration').find(({ keyword }) => keyword === 'clientUseBanHours')?.intValue ?? 0;
  const { lastUse } = client;
  const nextUse = lastUse ? Date.parse(lastUse) + hours * HOUR : 0;
  if (hours > 0 && nextUse > now()) {
    const times = { lastUse, nextUse: new Date(nextUse).toISOString() };
    throw new Refusal(409, 'CLIENT_CARD_USE_BANNED', 'The card was used only just now', times);
  }
  tables.put('clientCards', clientCardId, { ...client, lastUse: new Date(now()).toISOString() });
  return true;
}

const nextId = (ids: readonly number[]): number => ids.reduce((a, b) => Math.max(a, b), 0) + 1;

function addCard({ tables, body }: Call) {
  const data = record(body) as Partial<ClientCard>;
  const cards = tables.all('clientCards');
  if (data.card && cards.some(({ card }) => card === data.card)) {
    throw new Refusal(409, 'ClientCard_CardNumberInUse', 'Another client has this card number');
  }
  const clientCardId = nextId(cards.map((card) => card.clientCardId));
  return tables.put('clientCards', clientCardId, { ...NO_CARD, ...data, clientCardId });
}

function updateCard({ tables, body }: Call) {
  const data = record(body) as Partial<ClientCard>;
  const clientCardId = integer(data.clientCardId, 'clientCardId');
  const card = tables.get('clientCards', clientCardId);
  if (!card) throw new Refusal(404, 'ClientCard_NotFound', 'There is no such client card');
  // What is on a card changes by what was bought and paid, never by hand.
  const { balance, bonusBalance, bonusPointsBalance } = card;
  const purses = { balance, bonusBalance, bonusPointsBalance };
  return cardNow(tables, tables.put('clientCards', clientCardId, { ...card, ...data, ...purses, clientCardId }));
}

function addBusinessClient({ tables, body }: Call) {
  const transferClientId = nextId(tables.all('businessClients').map((client) => client.transferClientId));
  return tables.put('businessClients', transferClientId, { ...record(body), transferClientId });
}

function updateBusinessClient({ tables, body }: Call) {
  const data = record(body) as Partial<BusinessClient>;
  const transferClientId = integer(data.transferClientId, 'transferClientId');
  const client = tables.get('businessClients', transferClientId);
  if (!client) throw new Refusal(404, 'TransferClient_NotFound', 'There is no such client');
  return tables.put('businessClients', transferClientId, { ...client, ...data, transferClientId });
}

/** Whoever asks twice gets it twice. */
function loadCard({ tables, params, body }: Call) {
  const { amount, actionTime } = record(body);
  text(actionTime, 'actionTime');
  const clientCardId = integer(params.clientCardId, 'clientCardId');
  const client = tables.get('clientCards', clientCardId);
  if (!client) throw new Refusal(404, 'ClientCard_NotFound', 'There is no such client card');
  const balance = Math.round((client.balance + Number(amount)) * 100) / 100;
  return cardNow(tables, tables.put('clientCards', clientCardId, { ...client, balance }));
}

export const clientRoutes: Routes = {
  'GET ClientCards': changed('clientCards'),
  'GET ClientCards/PagedClientCard': searchClients,
  'GET v2/ClientCards/ClientCard': findCard,
  'POST v2/ClientCards/:clientCardId/Use': useCard,
  'POST ClientCards/AddCard': addCard,
  'PUT ClientCards/UpdateCard': updateCard,
  'GET TransferClients': searchBusinessClients,
  'POST TransferClients': addBusinessClient,
  'PUT TransferClients': updateBusinessClient,
  'GET TransferClients/:id': businessClient,
  'POST ClientCards/:clientCardId/IncreaseBalance': loadCard,
};
