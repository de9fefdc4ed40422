/*
 * On Android, has the native module forget which permissions were already asked for, and logs the
 * outcome. On other platforms it returns at once.
 */
import { messageOf } from '@/core/api/errors';
import { appPermissions } from '@/core/platform/appPermissions';
import { platformName } from '@/core/platform/platform';
import { permissionLog } from './PermissionManager';
import { ANDROID_MANAGED_PERMISSIONS } from './providers';

/**
 * The clearing runs once for each version, so a changed text here makes it run again on every
 * device.
 */
const VERSION = 'v1-serialize-permission-requests';

/** Earlier versions asked for two permissions at once, of which Android then never asked for the second. */
export async function runPermissionCacheRecovery(): Promise<void> {
  if (platformName !== 'android') return;
  const app = appPermissions();
  if (!app?.clearAskedPermissionsCacheOnce) {
    permissionLog('recovery skipped, native module unavailable');
    return;
  }
  // A failure is only logged, so the bootstrap still goes on to its requests.
  try {
    const { hasRun, count } = await app.clearAskedPermissionsCacheOnce(ANDROID_MANAGED_PERMISSIONS, VERSION);
    permissionLog(hasRun ? `recovery cleared ${count} stale asked-permission entries` : 'recovery already applied');
  } catch (error) {
    permissionLog(`recovery failed: ${messageOf(error)}`);
  }
}
