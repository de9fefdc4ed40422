/*
 * Takes users and login rules from the store and leaves the choice to `loginList`; the memo hands
 * back the same object until one of its four inputs changes.
 */
import { useMemo } from 'react';
import { useSelector } from '@/core/store/hooks';
import { loginList } from './rules/loginList';
import { selectLoginRules, selectUsers } from './selectors';
import type { PosUser } from './types';

/** Whom the login screen offers. */
export function useLoginUsers(search = '', showHidden = false): { users: PosUser[] } {
  const users = useSelector(selectUsers);
  const rules = useSelector(selectLoginRules);
  return useMemo(() => ({ users: loginList(users, rules, search, showHidden) }), [users, rules, search, showHidden]);
}
