import { wasRefused } from '@/core/api/errors';
import { sendWrite } from '@/core/api/fetchData';
import { PosAction } from '@/core/constants/posActions';
import { addPosErrorLog } from '@/core/log/appLogger';
import type { ThunkAction } from '@/core/store/thunk';
import { requestClientCard } from '@/features/clients/operations/readClients';
import type { ClientCard } from '@/features/clients/types';
import { getClientCardById } from '@/features/crm/operations/findCard';
import { addLog } from '@/features/logs/actions';
import { composeLog } from '@/features/logs/rules/composeLog';
import type { DatedServiceCard } from '../types';

export interface Visit {
  client: ClientCard;
  card: DatedServiceCard;
  times: number;
}

/** 'unread': nobody knows, and the next press has to find out before it registers anything. */
type VisitOutcome = 'registered' | 'refused' | 'unread';

const lastUseOf = ({ lastServiceCardUse }: ClientCard): string => lastServiceCardUse ?? '';

const log = ({ client, card }: Visit) =>
  addLog(
    composeLog(PosAction.serviceCardUse, {
      description: `Service card use ${client.clientCardId}`,
      productId: card.targetProductId ?? 0,
    }),
  );

/** After a lost answer the client's card tells: a visit since then is the one that was asked for. */
const findOutVisit =
  (visit: Visit): ThunkAction<Promise<VisitOutcome>> =>
  async (dispatch) => {
    const { clientCardId } = visit.client;
    try {
      const now = await requestClientCard({ clientCardId: clientCardId ?? 0 });
      if (!now) return 'unread';
      if (lastUseOf(now) === lastUseOf(visit.client)) return 'refused';
      dispatch(log(visit));
      return 'registered';
    } catch (error) {
      void addPosErrorLog(`Whether the visit of client ${clientCardId} counts is not known: ${error}`);
      return 'unread';
    }
  };

const register =
  (visit: Visit): ThunkAction<Promise<VisitOutcome>> =>
  async (dispatch) => {
    const { client, card, times } = visit;
    const { clientCardId } = client;
    const repeats = card.repeats == null ? null : times;
    const setStartDayToToday = card.validity === 'validInFuture';
    try {
      await sendWrite('post', 'Visit/Register', { clientCardId, cardId: card.cardId, repeats, setStartDayToToday });
    } catch (error) {
      void addPosErrorLog(`The visit of client ${clientCardId} was not registered: ${error}`);
      return wasRefused(error) ? 'refused' : dispatch(findOutVisit(visit));
    }
    dispatch(log(visit));
    return 'registered';
  };

export const isOfSameClient = (visit: Visit, other: Visit | null): boolean =>
  visit.client.clientCardId === other?.client.clientCardId;

export interface Registration {
  /** The visit that counts now; nothing when none does. */
  registered: Visit | null;
  /** To be handed in with the next press. */
  unread: Visit | null;
}

/** Registers a visit once. `unread` is an earlier one of which nobody knew whether it counts. */
export const registerVisit =
  (visit: Visit, unread: Visit | null): ThunkAction<Promise<Registration>> =>
  async (dispatch) => {
    const earlier = unread && (await dispatch(findOutVisit(unread)));
    if (earlier === 'unread') return { registered: null, unread };
    // Somebody else may be at the counter by now, and comes in on a visit of their own.
    if (earlier === 'registered' && isOfSameClient(visit, unread)) return { registered: unread, unread: null };
    const outcome = await dispatch(register(visit));
    return { registered: outcome === 'registered' ? visit : null, unread: outcome === 'unread' ? visit : null };
  };

/** What is left on the client's cards, after something went wrong. */
export const readAgain =
  ({ clientCardId }: ClientCard): ThunkAction<Promise<unknown>> =>
  (dispatch) =>
    clientCardId ? dispatch(getClientCardById(clientCardId)).catch(() => {}) : Promise.resolve();
