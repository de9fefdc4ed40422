import type { Call, Routes } from '../call';
import { salepointOf } from '../cashpoints';
import { changed } from '../changes';

export interface User {
  vxUserId: number;
  firstName: string;
  lastName: string;
  userGid: number;
  card: string;
  /** SHA-256 of the password followed by the salt. */
  hash: string;
  salt: string;
  languageCode: string;
  isActive: boolean;
  /** Above 0: a hidden administrator. */
  userMode: number;
  salepointIds: number[];
}

export interface UserGroup {
  userGroupId: number;
  userGroupName: string;
  posRights: Record<string, boolean>;
}

declare module '../tables' {
  interface TableRows {
    users: User;
    userGroups: UserGroup;
  }
}

const answer = ({ salepointIds: _, ...user }: User) => user;

/** Those who may work here. A till that starts afresh needn't hear of people who have left. */
function staff(call: Call) {
  const salepointId = salepointOf(call.tables, call.cashpointId);
  return changed('users')(call)
    .filter((user) => user.salepointIds.includes(salepointId) && (user.isActive || call.since > 0))
    .map(answer);
}

const salepointsByUser = ({ tables }: Call) =>
  Object.fromEntries(
    tables.all('users').map((user) => [user.vxUserId, user.salepointIds.map((salePointId) => ({ salePointId }))]),
  );

export const userRoutes: Routes = {
  'GET VxUser': staff,
  'GET VxUser/All': (call) => changed('users')(call).map(answer),
  'GET UserGroups': changed('userGroups'),
  'GET SalePoints/UserSalePoints': salepointsByUser,
};
