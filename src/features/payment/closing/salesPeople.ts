import { isHiddenAdmin } from '@/features/users/rules/hiddenAdmins';
import type { PosUser, UserSalePoints } from '@/features/users/types';

interface Wanted {
  searched: string;
  userSalePoints: UserSalePoints;
  /** Only those who work there; nothing for everybody. */
  salePointId: number | null;
}

const words = (text: string): string[] => text.toLowerCase().split(/\s+/).filter(Boolean);

/** Who may be credited with a sale. Whoever knows a hidden administrator's whole name finds them, too. */
export function salesPeople(users: readonly PosUser[], { searched, userSalePoints, salePointId }: Wanted): PosUser[] {
  const asked = words(searched);
  const query = asked.join(' ');
  return users.filter((user) => {
    const { vxUserId, firstName = '', lastName = '', isActive } = user;
    const worksHere =
      salePointId === null || userSalePoints[vxUserId]?.some((place) => place.salePointId === salePointId);
    if (isActive === false || !worksHere) return false;
    const name = words(`${firstName} ${lastName}`).join(' ');
    return isHiddenAdmin(user) ? query !== '' && query === name : asked.every((word) => name.includes(word));
  });
}
