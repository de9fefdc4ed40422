import { useEffect, useState } from 'react';
import { messageOf } from '@/core/api/errors';
import { useDispatch, useSelector } from '@/core/store/hooks';
import { withTimeLimit } from '@/core/utils/timeLimit';
import { readCashBalance } from '../operations/cashBalance';

/** Nobody waits longer to begin their day. */
const LONGEST_WAIT = 8000;

/** What is in the drawer by the back office's count; without an answer, by this till's own at the end of the last shift. */
export function useCashBalance(): { cash: number; isLoading: boolean } {
  const dispatch = useDispatch();
  const lastCash = useSelector((state) => state.shifts.lastPOSShiftEndCash);
  const [balance, setBalance] = useState<number | null>(null);
  const [isLoading, setLoading] = useState(true);
  useEffect(() => {
    let isMounted = true;
    withTimeLimit(LONGEST_WAIT, (signal) => dispatch(readCashBalance(signal)))
      .then((cash) => isMounted && setBalance(cash))
      .catch((error) => console.warn('The cash balance did not come:', messageOf(error)))
      .finally(() => isMounted && setLoading(false));
    return () => {
      isMounted = false;
    };
  }, [dispatch]);
  return { cash: balance ?? lastCash ?? 0, isLoading };
}
