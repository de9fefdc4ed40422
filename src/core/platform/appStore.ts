export interface StoreVersion {
  isNeeded: boolean;
  currentVersion?: string;
  latestVersion?: string;
  /** The page of this program in the store. */
  storeUrl?: string;
}

/** Where a handheld has its programs from. */
export interface AppStore {
  /** The program that has installed this one; on Android only. */
  installer?(): Promise<string>;
  checkVersion(): Promise<StoreVersion>;
  canOpen(url: string): Promise<boolean>;
}

export const appStore = (): AppStore | null => globalThis.tillShell?.appStore ?? null;
