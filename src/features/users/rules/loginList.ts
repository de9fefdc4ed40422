import type { PosUser, UserRights } from '../types';
import { isHiddenAdmin } from './hiddenAdmins';

/** What a login is judged by. */
export interface LoginRules {
  rightsByGroup: ReadonlyMap<number, UserRights>;
  /** The user in whose name orders from outside are taken; no person at the counter. */
  standAloneUserId?: number | null;
}

export const rightsOf = ({ userGid }: PosUser, rightsByGroup: LoginRules['rightsByGroup']): UserRights | undefined =>
  rightsByGroup.get(userGid as number);

export const mayLogIn = (user: PosUser, { rightsByGroup, standAloneUserId }: LoginRules): boolean =>
  user.isActive !== false && user.vxUserId !== standAloneUserId && Boolean(rightsOf(user, rightsByGroup)?.Login);

export const fullName = ({ firstName, lastName }: Pick<PosUser, 'firstName' | 'lastName'>): string =>
  [firstName, lastName].filter(Boolean).join(' ');

/** A hidden administrator is found only by whoever types the whole first or last name. */
function isFound(user: PosUser, text: string, showHidden: boolean): boolean {
  if (showHidden || !isHiddenAdmin(user))
    return `${user.firstName ?? ''} ${user.lastName ?? ''}`.toLowerCase().includes(text);
  return text !== '' && [user.firstName, user.lastName].some((name) => name?.toLowerCase() === text);
}

/** Those who may log in at this till, in the order of the list. */
export function loginList(users: readonly PosUser[], rules: LoginRules, search = '', showHidden = false): PosUser[] {
  const text = search.trim().toLowerCase();
  return users.filter((user) => mayLogIn(user, rules) && isFound(user, text, showHidden));
}
