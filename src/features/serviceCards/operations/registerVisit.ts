import { apiError, wasRefused } from '@/core/api/errors';
import { sendWrite } from '@/core/api/fetchData';
import { PosAction } from '@/core/constants/posActions';
import { addPosErrorLog } from '@/core/log/appLogger';
import type { OpenQuestion } from '@/core/outbox/openQuestions';
import { perStore } from '@/core/store/holder';
import { saved } from '@/core/store/persistence';
import type { ThunkAction } from '@/core/store/thunk';
import { showToaster } from '@/core/toaster/toaster';
import { ANSWER_TIME_LIMIT, withTimeLimit } from '@/core/utils/timeLimit';
import { requestClientCard } from '@/features/clients/operations/readClients';
import { fullName } from '@/features/clients/rules/client';
import type { ClientCard } from '@/features/clients/types';
import { getClientCardById } from '@/features/crm/operations/findCard';
import { addLog } from '@/features/logs/actions';
import { composeLog } from '@/features/logs/rules/composeLog';
import type { Visit } from '../types';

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
      // Nobody has the card any more: to go on asking would keep all others from their visits.
      if (!now) return 'refused';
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
    const body = { clientCardId, cardId: card.cardId, repeats, setStartDayToToday };
    try {
      await withTimeLimit(ANSWER_TIME_LIMIT, (signal) => sendWrite('post', 'Visit/Register', body, { signal }));
    } catch (error) {
      void addPosErrorLog(`The visit of client ${clientCardId} was not registered: ${error}`);
      if (wasRefused(error)) return 'refused';
      const outcome = await dispatch(findOutVisit(visit));
      // The line held and the time ran out: what the card doesn't show yet may be registered a moment later.
      return outcome === 'refused' && !apiError(error) ? 'unread' : outcome;
    }
    dispatch(log(visit));
    return 'registered';
  };

export const isOfSameClient = (visit: Visit, other: Visit | null): boolean =>
  visit.client.clientCardId === other?.client.clientCardId;

/** Somebody waits at the counter. */
const DISK_LIMIT = 5000;

const answered = { type: 'Visits/ANSWERED' } as const;

/** Registers a visit once, and gives the one that counts now; nothing when none does, or nobody knows. */
export const registerVisit =
  (visit: Visit): ThunkAction<Promise<Visit | null>> =>
  async (dispatch, getState) => {
    const earlier = getState().visits.unanswered;
    const outcomeOfEarlier = earlier && (await dispatch(findOutVisit(earlier)));
    if (outcomeOfEarlier === 'unread') return null;
    dispatch(answered);
    // Somebody else may be at the counter by now, and comes in on a visit of their own.
    if (outcomeOfEarlier === 'registered' && isOfSameClient(visit, earlier)) return earlier;
    dispatch({ type: 'Visits/ASKED', visit });
    await withTimeLimit(DISK_LIMIT, saved).catch(() => {});
    const outcome = await dispatch(register(visit));
    if (outcome !== 'unread') dispatch(answered);
    return outcome === 'registered' ? visit : null;
  };

/** While somebody registers visits, the next press finds out about the last one. */
export const visitDesk = perStore(() => ({ isOpen: false }));

const lookAtVisit = (): ThunkAction<Promise<void>> => async (dispatch, getState) => {
  const visit = getState().visits.unanswered;
  if (!visit) return;
  const outcome = await dispatch(findOutVisit(visit));
  if (outcome === 'unread') throw new Error('The card can not be read');
  if (visit !== getState().visits.unanswered) return;
  if (outcome === 'registered') {
    const i18nOptions = { client: fullName(visit.client) || visit.client.card || '' };
    showToaster('labels.serviceCards.registeredAfterAll', { type: 'warning', untilRead: true, i18nOptions });
  }
  dispatch(answered);
};

/** A visit without an answer that was left so: its client was told to try again, and would pay for two. */
export const unansweredVisit: OpenQuestion = {
  about: 'The visit of client',
  waiting: ({ visits }) =>
    visits.unanswered && !visitDesk().isOpen ? [visits.unanswered.client.clientCardId ?? 0] : [],
  look: lookAtVisit,
};

/** What is left on the client's cards, after something went wrong. */
export const readAgain =
  ({ clientCardId }: ClientCard): ThunkAction<Promise<unknown>> =>
  (dispatch) =>
    clientCardId ? dispatch(getClientCardById(clientCardId)).catch(() => {}) : Promise.resolve();
