import { useSelector } from '@/core/store/hooks';
import type { RootState } from '@/core/store/state';
import { selectUser } from '@/features/users/selectors';

export function userName(state: RootState, vxUserId: number | undefined): string {
  const { firstName = '', lastName = '' } = selectUser(state, vxUserId) ?? {};
  return `${firstName} ${lastName}`.trim();
}

/** "Bar (1)" */
export const useCashpointName = (cashpointId: number): string =>
  useSelector(({ cashpoint }) => {
    const known = cashpoint.cashPoints.find((each) => each.cashpointId === cashpointId);
    return `${known?.cashpointName ?? ''} (${cashpointId})`.trim();
  });
