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

export const appPermissions = (): AppPermissions | null => globalThis.tillShell?.appPermissions ?? null;
