import { backgroundWorker } from '@/core/backgroundWorker';
import { isWeb } from '@/core/platform/platform';
import { service } from '@/core/services';
import { Permissions, permissionLog } from './PermissionManager';

declare module '@/core/services' {
  interface OptionalServices {
    /** Some Androids go on believing that they have asked already. */
    runPermissionCacheRecovery: () => Promise<void>;
  }
}

export const permissions = new Permissions(backgroundWorker);

let bootstrap: Promise<void> | null = null;

async function askAtStart(): Promise<void> {
  if (isWeb) return;
  await service('runPermissionCacheRecovery')?.();
  await permissions.withPromptSession(async () => {
    for (const name of ['notifications', 'camera'] as const) {
      const { status } = await permissions.request(name);
      permissionLog(`bootstrap ${name} -> ${status}`);
    }
  });
}

/** Runs once a page, whoever asks first. */
export function runPermissionBootstrap(): Promise<void> {
  bootstrap ??= askAtStart();
  return bootstrap;
}
