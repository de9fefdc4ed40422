import { createSelector } from 'reselect';
import type { RootState } from '@/core/store/state';
import { setting } from '@/features/config/settings';
import type { LoginRules } from './rules/rights';
import type { PosUser, UserRights } from './types';

const NO_RIGHTS: UserRights = {};

export const selectUsers = (state: RootState): readonly PosUser[] => state.user.users;

const selectRightsByGroup = createSelector(
  (state: RootState) => state.user.groups,
  (groups): LoginRules['rightsByGroup'] =>
    new Map(groups.map(({ userGroupId, posRights }) => [userGroupId, posRights ?? NO_RIGHTS])),
);

/** The same record as long as neither groups nor settings change. */
export const selectLoginRules = createSelector(
  selectRightsByGroup,
  (state: RootState) => setting(state, 'standAloneUserID'),
  (rightsByGroup, standAloneUserId): LoginRules => ({ rightsByGroup, standAloneUserId }),
);

/** The user as the back office describes them now: lists that people pick from may hold older records. */
export const selectUser = (state: RootState, vxUserId: number | undefined): PosUser | undefined =>
  state.user.users.find((user) => user.vxUserId === vxUserId);
