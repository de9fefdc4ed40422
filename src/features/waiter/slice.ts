/*
 * Holds who works at the till, who has stepped in over them, how the last login went and which
 * survey is waiting. Login requests raise `fetching`; the matching success or failure lowers it
 * again and sets `errors`. Leaving, a lost login and the end of the waiter's own shift bring back
 * the initial state, so nothing of one waiter is left for the next.
 */
import { createReducer, withFields } from '@/core/store/reducer';
import type { WaiterState } from './types';

const noSurvey: WaiterState['feedbackRequest'] = { needsAnswer: false, responseId: null, postponedUntil: null };

const initial: WaiterState = {
  activeWaiter: null,
  superUser: null,
  preventActiveWaiterAutoLogOutOnShiftEnd: false,
  fetching: false,
  errors: false,
  loggedInAsManager: false,
  feedbackRequest: noSurvey,
};

/**
 * For cases that write the same fields whatever the action carries; cases that need the payload
 * are written out.
 */
const set = (fields: Partial<WaiterState>) => (state: WaiterState) => withFields(state, fields);

export const waiterReducer = createReducer<WaiterState>(initial, {
  'Waiter/SELECT_REQUEST': set({ fetching: true, errors: false }),
  'Waiter/SELECT_SUCCESS': (state, { waiter }) =>
    withFields(state, { activeWaiter: waiter, fetching: false, errors: false }),
  // A manager who stepped in over somebody goes with them, or the next waiter would have the manager's rights.
  'Waiter/SELECT_FAIL': set({
    activeWaiter: null,
    superUser: null,
    fetching: false,
    errors: true,
    loggedInAsManager: false,
    feedbackRequest: noSurvey,
  }),
  'Waiter/EXIT': () => initial,
  'Waiter/CLEAR_WAITER_ERROR': set({ errors: false }),
  'Waiter/LOGIN_AS_MANAGER': set({ loggedInAsManager: true }),

  'Waiter/SELECT_SUPERUSER_REQUEST': set({ fetching: true, errors: false }),
  'Waiter/SELECT_SUPERUSER_SUCCESS': (state, { superUser }) =>
    withFields(state, { superUser, fetching: false, errors: false }),
  'Waiter/SELECT_SUPERUSER_FAIL': set({ fetching: false, errors: true }),
  'Waiter/EXIT_SUPERUSER': set({ superUser: null }),

  // An action without `preventLogout` sets the flag back to false, so an earlier request to stay
  // doesn't outlive the next closing.
  CLOSE_POS_SHIFT: (state, { preventLogout = false }) =>
    withFields(state, { preventActiveWaiterAutoLogOutOnShiftEnd: preventLogout }),
  'Socket/SHIFT_DELETED': (state, { payload }) => {
    const { activeWaiter, preventActiveWaiterAutoLogOutOnShiftEnd: stays } = state;
    // With ended shifts of users 4 and 7 and waiter 7 active, this is true and the waiter is
    // logged out, unless the flag says they stay. In other cases the same state object is
    // returned, so nothing counts as changed.
    const hasEnded = payload.some(({ vxUserId }) => vxUserId === activeWaiter?.vxUserId);
    return activeWaiter && hasEnded && !stays ? initial : state;
  },
  LOGIN_LOST: () => initial,

  'Waiter/SET_SURVEY': (state, { survey, vxUserId }) =>
    withFields(state, { feedbackRequest: vxUserId === state.activeWaiter?.vxUserId ? survey : noSurvey }),
  'Waiter/CLEAR_SURVEY': set({ feedbackRequest: noSurvey }),
  'Waiter/POSTPONE_SURVEY': (state, { postponedUntil }) => ({
    ...state,
    feedbackRequest: { ...state.feedbackRequest, postponedUntil },
  }),
});
