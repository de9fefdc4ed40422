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

export interface Waiter extends PosUser {
  userRights: UserRights;
}

declare module '@/core/store/actions' {
  interface Actions {
    'Waiter/SELECT_SUCCESS': { waiter: Waiter };
    GET_USERS_SUCCESS: { users: PosUser[]; isInitialLoad: boolean };
  }
}
