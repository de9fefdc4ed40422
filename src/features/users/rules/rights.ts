import type { PosUser, UserRights } from '../types';

/** What a login is judged by. */
export interface LoginRules {
  rightsByGroup: ReadonlyMap<number, UserRights>;
  /** The user in whose name orders from outside are taken; no person at the counter. */
  standAloneUserId?: number | null;
}

export const rightsOf = ({ userGid }: PosUser, { rightsByGroup }: LoginRules): UserRights | undefined =>
  rightsByGroup.get(userGid as number);

export const mayLogIn = (user: PosUser, rules: LoginRules): boolean =>
  user.isActive !== false && user.vxUserId !== rules.standAloneUserId && Boolean(rightsOf(user, rules)?.Login);

/** As a manager, over the waiter who is at work. */
export const mayStepIn = (user: PosUser, rules: LoginRules): boolean =>
  user.isActive !== false && Boolean(rightsOf(user, rules)?.SuperUserMode);
