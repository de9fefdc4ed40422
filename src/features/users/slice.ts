import { createReducer, withFields } from '@/core/store/reducer';
import { sliceStateIds } from '@/core/store/sliceStateIds';
import { deleteData, mergeUpdatedData, mergeUpdatedDataDeep } from '@/core/utils/lists';
import type { PosUser, UserState } from './types';

const initial: UserState = {
  id: sliceStateIds.user,
  users: [],
  allUsers: [],
  groups: [],
  userSalePoints: {},
  usersFetching: false,
  groupsFetching: false,
  usersErrors: false,
  groupsErrors: false,
};

const set = (fields: Partial<UserState>) => (state: UserState) => withFields(state, fields);

/** Changes are laid over those whom the till knows; who has left work goes. */
function merged(known: PosUser[], arrived: PosUser[], isInitialLoad: boolean): PosUser[] {
  if (isInitialLoad) return mergeUpdatedData(arrived, known, 'vxUserId');
  const users = mergeUpdatedData(arrived, known, 'vxUserId', 'firstName', false);
  return users.some(({ isActive }) => isActive === false) ? users.filter(({ isActive }) => isActive !== false) : users;
}

export const userReducer = createReducer<UserState>(initial, {
  GET_USERS_REQUEST: set({ usersFetching: true, usersErrors: false }),
  GET_USERS_SUCCESS: (state, { users, isInitialLoad }) =>
    withFields(state, { users: merged(state.users, users, isInitialLoad), usersFetching: false }),
  GET_USERS_FAIL: set({ usersFetching: false, usersErrors: true }),
  GET_ALL_VX_USERS_SUCCESS: (state, { allUsers, isInitialLoad }) =>
    withFields(state, { allUsers: merged(state.allUsers, allUsers, isInitialLoad) }),
  GET_USER_GROUPS_REQUEST: set({ groupsFetching: true, groupsErrors: false }),
  GET_USER_GROUPS_SUCCESS: (state, { userGroups }) =>
    withFields(state, {
      groups: mergeUpdatedDataDeep(userGroups, state.groups, 'userGroupId'),
      groupsFetching: false,
    }),
  GET_USER_GROUPS_FAIL: set({ groupsFetching: false, groupsErrors: true }),
  GET_USER_SALE_POINTS_SUCCESS: (state, { userSalePoints }) => withFields(state, { userSalePoints }),
  'DELETE/VXUser': (state, { data }) =>
    withFields(state, {
      users: deleteData(state.users, data ?? [], 'vxUserId'),
      allUsers: deleteData(state.allUsers, data ?? [], 'vxUserId'),
    }),
  'DELETE/UserGroup': (state, { data }) =>
    withFields(state, { groups: deleteData(state.groups, data ?? [], 'userGroupId') }),
  RELOAD_FULL_DATA: () => initial,
  WIPE_user: () => initial,
});
