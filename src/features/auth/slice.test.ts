import { expect, it } from 'vitest';
import type { AnyAction } from '@/core/store/actions';
import type { PosUser } from '@/features/users/types';
import { authReducer } from './slice';
import type { AuthState } from './types';

const select = (vxUserId: number, more: Partial<PosUser> = {}): AnyAction => ({
  type: 'Waiter/SELECT_SUCCESS',
  waiter: { vxUserId, userRights: {}, ...more },
});
const users = (isInitialLoad: boolean): AnyAction => ({
  type: 'GET_USERS_SUCCESS',
  users: [{ vxUserId: 1, isActive: false }],
  isInitialLoad,
});

const historyAfter = (...actions: AnyAction[]): number[] => {
  const state = actions.reduce<AuthState | undefined>(authReducer, undefined);
  return state?.waiterHistory.map(({ waiter }) => waiter.vxUserId) ?? [];
};

it('remembers who worked here, the latest first, and nobody who has left or hides', () => {
  const worked = [select(1), select(2), select(9, { userMode: 1 }), select(3), select(1)];
  expect(historyAfter(...worked)).toEqual([1, 3, 2]);
  expect(historyAfter(...worked, { type: 'DELETE/VXUser', data: [3] })).toEqual([1, 2]);
  expect(historyAfter(...worked, users(false))).toEqual([3, 2]);
  expect(historyAfter(...worked, users(true))).toEqual([1, 3, 2]);
  expect(historyAfter(...worked, { type: 'RELOAD_FULL_DATA' })).toEqual([]);
});
