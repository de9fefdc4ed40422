/*
 * Asks for notifications and then the camera, once a page, after the clearing of Android's
 * remembered requests has finished or failed. Whoever calls shares one promise; on the web it
 * resolves without a question.
 */
import { backgroundWorker } from '@/core/backgroundWorker';
import { isWeb } from '@/core/platform/platform';
import { Permissions, permissionLog } from './PermissionManager';
import { runPermissionCacheRecovery } from './recovery';

export const permissions = new Permissions(backgroundWorker);

let bootstrap: Promise<void> | null = null;

async function askAtStart(): Promise<void> {
  if (isWeb) return;
  await runPermissionCacheRecovery();
  await permissions.withPromptSession(async () => {
    // Awaiting each answer before the next request keeps the two questions from overlapping.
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
