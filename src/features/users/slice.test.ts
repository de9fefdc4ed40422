import { expect, test } from 'vitest';
import type { AnyAction } from '@/core/store/actions';
import { userReducer } from './slice';
import type { PosUser } from './types';

const user = (vxUserId: number, firstName: string, isActive = true): PosUser => ({ vxUserId, firstName, isActive });
const reduce = (...actions: AnyAction[]) => actions.reduce(userReducer, userReducer(undefined, { type: 'WIPE_user' }));
const arrive = (isInitialLoad: boolean, ...users: PosUser[]): AnyAction => ({
  type: 'GET_USERS_SUCCESS',
  users,
  isInitialLoad,
});

const known = arrive(true, user(3, 'Zoe'), user(1, 'anna'), user(2, 'Bo', false));

test.each<[string, AnyAction, string[]]>([
  ['a first load keeps its order and who is inactive', arrive(true), ['Zoe', 'anna', 'Bo']],
  ['another full load stands by id', arrive(true, user(4, 'Ada')), ['anna', 'Bo', 'Zoe', 'Ada']],
  [
    'changes stand by name, and who left is gone',
    arrive(false, user(4, 'Ada'), user(3, 'Zoe', false)),
    ['Ada', 'anna'],
  ],
  ['no changes keep the order, and who left is gone', arrive(false), ['Zoe', 'anna']],
  ['a deletion', { type: 'DELETE/VXUser', data: [3, 9] }, ['anna', 'Bo']],
])('%s', (_, action, names) => {
  expect(reduce(known, action).users.map(({ firstName }) => firstName)).toEqual(names);
});

test('a changed group keeps the rights that the change says nothing of', () => {
  const groups = (posRights: object): AnyAction => ({
    type: 'GET_USER_GROUPS_SUCCESS',
    userGroups: [{ userGroupId: 1, posRights: { ...posRights } }],
  });
  const { groups: merged } = reduce(groups({ Login: true, Orders: true }), groups({ Orders: false }));
  expect(merged).toEqual([{ userGroupId: 1, posRights: { Login: true, Orders: false } }]);
});
