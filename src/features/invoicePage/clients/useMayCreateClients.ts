/*
 * Tells whether the waiter's rights include adding or changing clients.
 */
import { useSelector } from '@/core/store/hooks';
import { selectRights } from '@/features/waiter/selectors';

export const useMayCreateClients = (): boolean => useSelector((state) => !!selectRights(state).AddOrChangeClient);
