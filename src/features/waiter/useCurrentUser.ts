import { useSelector } from '@/core/store/hooks';
import type { CurrentUser } from './selectors';
import { selectCurrentUser } from './selectors';

/** Who is at the till, and what they may do. */
export const useCurrentUser = (): CurrentUser => useSelector(selectCurrentUser);
