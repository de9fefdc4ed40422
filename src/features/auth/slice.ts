import dayjs from 'dayjs';
import { createReducer, withFields } from '@/core/store/reducer';
import { isHiddenAdmin } from '@/features/users/rules/hiddenAdmins';
import type { AuthState } from './types';

const initial: AuthState = { user: null, waiterHistory: [], lostBinding: null };

/** The same history comes back when nobody leaves it. */
function withoutUsers(state: AuthState, isGone: (vxUserId: number) => boolean): AuthState {
  const kept = state.waiterHistory.filter(({ waiter }) => !isGone(waiter.vxUserId));
  return kept.length === state.waiterHistory.length ? state : { ...state, waiterHistory: kept };
}

export const authReducer = createReducer<AuthState>(initial, {
  LOGIN_SUCCESS: (state, { user }) => withFields(state, { user }),
  LOGIN_LOST: (state, { binding }) => withFields(state, { user: null, lostBinding: binding ?? state.lostBinding }),
  'Cashpoint/ACTIVATION_SUCCESS': (state, { data }) =>
    data.assignedCashpoint ? withFields(state, { lostBinding: null }) : state,

  'Waiter/SELECT_SUCCESS': (state, { waiter }) => {
    if (isHiddenAdmin(waiter)) return state;
    const others = state.waiterHistory.filter((entry) => entry.waiter.vxUserId !== waiter.vxUserId);
    return { ...state, waiterHistory: [{ waiter, time: dayjs().format() }, ...others] };
  },
  'DELETE/VXUser': (state, { data }) => {
    const deleted = new Set<unknown>(data);
    return withoutUsers(state, (vxUserId) => deleted.has(vxUserId));
  },
  GET_USERS_SUCCESS: (state, { users, isInitialLoad }) => {
    if (isInitialLoad || state.waiterHistory.length === 0) return state;
    const inactive = new Set(users.filter(({ isActive }) => isActive === false).map(({ vxUserId }) => vxUserId));
    return withoutUsers(state, (vxUserId) => inactive.has(vxUserId));
  },
  RELOAD_FULL_DATA: (state) => withoutUsers(state, () => true),
});
