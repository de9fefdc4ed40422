/** What only the system can do about the permissions of this program. */
export interface AppPermissions {
  /** Where the user allows what was refused for good. */
  openSettings(): void;
  /** Forgets which permissions count as asked for, once for each version; some Androids go on believing it. */
  clearAskedPermissionsCacheOnce?(
    permissions: readonly string[],
    version: string,
  ): Promise<{ hasRun: boolean; count: number }>;
}

let app: AppPermissions | null = null;

export const appPermissions = (): AppPermissions | null => app;

/** For a handheld's shell. */
export function setAppPermissions(given: AppPermissions | null): void {
  app = given;
}
