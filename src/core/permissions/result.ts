/**
 * The answer to a permission question, with ready-made values for the usual outcomes and a
 * comparison by content, since denied() builds a new object at each call.
 */
export interface PermissionResult {
  status: 'granted' | 'undetermined' | 'unavailable' | 'denied';
  granted: boolean;
  /** The system would still show its question. */
  canAskAgain: boolean;
}

export const GRANTED: PermissionResult = { status: 'granted', granted: true, canAskAgain: true };
export const UNDETERMINED: PermissionResult = { status: 'undetermined', granted: false, canAskAgain: true };
export const UNAVAILABLE: PermissionResult = { status: 'unavailable', granted: false, canAskAgain: false };
export const denied = (canAskAgain: boolean): PermissionResult => ({ status: 'denied', granted: false, canAskAgain });

/**
 * With no earlier result, a?.status is undefined and equals no status, so a.granted is never read.
 */
export const isSameResult = (a: PermissionResult | undefined, b: PermissionResult): boolean =>
  a?.status === b.status && a.granted === b.granted && a.canAskAgain === b.canAskAgain;
