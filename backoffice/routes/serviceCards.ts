import type { ServiceCard } from '@/features/serviceCards/types';
import type { Call, Routes } from '../call';
import { integer, Refusal, record } from '../call';
import { serviceCardsOf } from '../serviceCards';

/** A visit on a card that was paid in advance. */
function registerVisit({ tables, body, now }: Call) {
  const { clientCardId, cardId, repeats, setStartDayToToday } = record(body);
  const client = tables.get('clientCards', integer(clientCardId, 'clientCardId'));
  const held = client ? serviceCardsOf(tables, client) : [];
  const card = held.find((each) => each.cardId === cardId);
  if (!client || !card) throw new Refusal(404, 'ServiceCard_NotFound', 'There is no such service card');
  const times = card.repeats == null ? 0 : integer(repeats, 'repeats');
  if (card.repeats != null && times > card.repeats) {
    throw new Refusal(400, 'ServiceCard_NoRepeats', 'Too few visits are left');
  }
  const today = new Date(now()).toISOString();
  const used: ServiceCard = {
    ...card,
    ...(card.repeats == null ? {} : { repeats: card.repeats - times }),
    ...(setStartDayToToday ? { timeCardStart: today } : {}),
  };
  const serviceCards = held.map((each) => (each === card ? used : each));
  tables.put('clientCards', client.clientCardId, { ...client, serviceCards, lastServiceCardUse: today });
  return null;
}

export const serviceCardRoutes: Routes = {
  'POST Visit/Register': registerVisit,
};
