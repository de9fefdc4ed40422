import type { PosUser } from '../types';

/** An administrator of the maker or the dealer, who stands on no list of users. */
export const isHiddenAdmin = (user: Pick<PosUser, 'userMode'>): boolean => (user.userMode ?? 0) > 0;
