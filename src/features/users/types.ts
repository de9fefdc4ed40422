/** What a user may do: a mark for each right. */
export type UserRights = Readonly<Record<string | number, unknown>>;

/** Somebody who works for the company, as the back office keeps them. */
export interface PosUser {
  vxUserId: number;
  firstName?: string;
  lastName?: string;
  /** The user's group, which holds the rights. */
  userGid?: number | null;
  /** The code of the card that logs the user in. */
  card?: string | null;
  /** SHA-256 of the password followed by the salt. */
  hash?: string | null;
  salt?: string | null;
  languageCode?: string | null;
  isActive?: boolean;
  /** Above 0 for an administrator who stands on no list. */
  userMode?: number | null;
}

export interface UserGroup {
  userGroupId: number;
  posRights?: UserRights | null;
}

/** The sale points of each user, by the user's id. */
export type UserSalePoints = Readonly<Record<number, readonly { salePointId: number }[]>>;

export interface UserState {
  id: number;
  /** Those who may work at this till. */
  users: PosUser[];
  /** Everybody in the company: their names stand on bills and reports. */
  allUsers: PosUser[];
  groups: UserGroup[];
  userSalePoints: UserSalePoints;
  usersFetching: boolean;
  groupsFetching: boolean;
  usersErrors: boolean;
  groupsErrors: boolean;
}

declare module '@/core/store/actions' {
  interface Actions {
    GET_USERS_REQUEST: object;
    GET_USERS_SUCCESS: { users: PosUser[]; isInitialLoad: boolean };
    GET_USERS_FAIL: object;
    GET_ALL_VX_USERS_SUCCESS: { allUsers: PosUser[]; isInitialLoad: boolean };
    GET_USER_GROUPS_REQUEST: object;
    GET_USER_GROUPS_SUCCESS: { userGroups: UserGroup[] };
    GET_USER_GROUPS_FAIL: object;
    GET_USER_SALE_POINTS_SUCCESS: { userSalePoints: UserSalePoints };
    WIPE_user: object;
  }
}

declare module '@/core/store/state' {
  interface RootState {
    user: UserState;
  }
}
