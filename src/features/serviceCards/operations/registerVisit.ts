import { statusOf } from '@/core/api/errors';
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
export type VisitOutcome = 'registered' | 'refused' | 'unread';

const lastUseOf = ({ lastServiceCardUse }: ClientCard): string => lastServiceCardUse ?? '';

const log = ({ client, card }: Visit) =>
  addLog(
    composeLog(PosAction.serviceCardUse, {
      description: `Service card use ${client.clientCardId}`,
      productId: card.targetProductId ?? 0,
    }),
  );

/** After a lost answer the client's card tells: a visit since then is the one that was asked for. */
export const findOutVisit =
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

/** Registers a visit once. */
export const registerVisit =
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
      return statusOf(error) === undefined ? dispatch(findOutVisit(visit)) : 'refused';
    }
    dispatch(log(visit));
    return 'registered';
  };

/** What is left on the client's cards, after something went wrong. */
export const readAgain =
  ({ clientCardId }: ClientCard): ThunkAction<Promise<unknown>> =>
  (dispatch) =>
    clientCardId ? dispatch(getClientCardById(clientCardId)).catch(() => {}) : Promise.resolve();
