import type { PosUser, UserRights } from '@/features/users/types';

/** Somebody at work, with the rights of their group. */
export interface Waiter extends PosUser {
  userRights: UserRights;
}

/** A survey that the back office would like the waiter to answer; its other fields stay as sent. */
export interface FeedbackRequest {
  needsAnswer: boolean;
  responseId: number | string | null;
  postponedUntil: string | null;
  [field: string]: unknown;
}

export interface WaiterState {
  activeWaiter: Waiter | null;
  /** The manager who has stepped in: only their rights count as long as they stay. */
  superUser: Waiter | null;
  /** The waiter stays when the hub tells that their shift has ended. */
  preventActiveWaiterAutoLogOutOnShiftEnd: boolean;
  /** A login is being checked. */
  fetching: boolean;
  errors: boolean;
  /** The waiter chose to work as a manager: everybody's bills are theirs to see. */
  loggedInAsManager: boolean;
  feedbackRequest: FeedbackRequest;
}

declare module '@/core/store/actions' {
  interface Actions {
    'Waiter/SELECT_REQUEST': object;
    'Waiter/SELECT_SUCCESS': { waiter: Waiter };
    'Waiter/SELECT_FAIL': object;
    'Waiter/EXIT': object;
    'Waiter/EXIT_SUPERUSER': object;
    'Waiter/CLEAR_WAITER_ERROR': object;
    'Waiter/SELECT_SUPERUSER_REQUEST': object;
    'Waiter/SELECT_SUPERUSER_SUCCESS': { superUser: Waiter };
    'Waiter/SELECT_SUPERUSER_FAIL': object;
    'Waiter/LOGIN_AS_MANAGER': object;
    'Waiter/SET_SURVEY': { survey: FeedbackRequest; vxUserId: number };
    'Waiter/CLEAR_SURVEY': object;
    'Waiter/POSTPONE_SURVEY': { postponedUntil: string };
  }
}

declare module '@/core/store/state' {
  interface RootState {
    waiter: WaiterState;
  }
}

declare module '@/core/services' {
  interface OptionalServices {
    /** The card terminal looks for news from its maker. */
    callTMS: () => Promise<unknown>;
  }
}
