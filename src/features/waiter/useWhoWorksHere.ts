import { useNavigate } from 'react-router';
import { useDispatch, useSelector } from '@/core/store/hooks';
import { selectCashpointId } from '@/features/cashpoint/selectors';
import { fullName } from '@/features/users/rules/names';
import { exitWaiter } from './operations/exitWaiter';
import { selectActiveWaiter } from './selectors';

/** For the frames of the main screens: who works at which cashpoint, and how they go. */
export function useWhoWorksHere() {
  const dispatch = useDispatch();
  const navigate = useNavigate();
  const waiter = useSelector(selectActiveWaiter);
  return {
    name: waiter ? fullName(waiter) : '',
    pos: useSelector(selectCashpointId) ?? '-',
    logOut(): void {
      dispatch(exitWaiter());
      void navigate('/users', { replace: true });
    },
  };
}
