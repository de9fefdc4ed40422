import type { PosUser } from '../types';
import { isHiddenAdmin } from './hiddenAdmins';
import type { LoginRules } from './rights';
import { mayLogIn } from './rights';

/** A hidden administrator is found only by whoever types the whole first or last name. */
function isFound(user: PosUser, text: string, showHidden: boolean): boolean {
  const { firstName = '', lastName = '' } = user;
  if (showHidden || !isHiddenAdmin(user)) return `${firstName} ${lastName}`.toLowerCase().includes(text);
  return text !== '' && [firstName, lastName].some((name) => name.toLowerCase() === text);
}

/** Those who may log in at this till, in the order of the list. */
export function loginList(users: readonly PosUser[], rules: LoginRules, search = '', showHidden = false): PosUser[] {
  const text = search.trim().toLowerCase();
  return users.filter((user) => mayLogIn(user, rules) && isFound(user, text, showHidden));
}
