/*
 * Asks the system for what is needed to reach devices: Bluetooth, location and the local network.
 * The answers come back as booleans, and where the user has to change something in the system
 * settings, a dialog leads there. The time of the last local network check is shared by all
 * callers.
 */
import { addPosLog } from '@/core/log/appLogger';
import { permissions } from '@/core/permissions/permissions';
import { deviceService } from '@/core/platform/deviceService';
import { localNetworkPrivacy } from '@/core/platform/localNetwork';
import { showMessageBox } from '@/core/platform/messageBox';
import { translate } from '@/translations/translate';
import { promptOpenSettings } from './promptOpenSettings';

const ASK_AGAIN_AFTER = 5 * 60_000;

export async function isBluetoothPermissionsAllowed(): Promise<boolean> {
  const { status, granted, canAskAgain } = await permissions.request('bluetooth');
  // The detour to the settings is for when the system won't ask again. The answer returned is
  // still the one from before it.
  if (status === 'denied' && !canAskAgain) await promptOpenSettings();
  return granted;
}

export const isFineLocationAllowed = async (): Promise<boolean> => (await permissions.request('fineLocation')).granted;

/** Empty while the device isn't on Wi-Fi. */
export const getDeviceIpAddress = async (): Promise<string> => (await deviceService().wifiAddress?.()) ?? '';

export async function isLocalNetworkAccessAllowed(): Promise<boolean> {
  try {
    // A platform without such a permission has nothing to refuse, so access counts as given; a
    // request that throws counts as refused.
    return (await localNetworkPrivacy()?.request()) ?? true;
  } catch (error) {
    void addPosLog(`Local network access check failed: ${error}`);
    return false;
  }
}

/**
 * Minus infinity makes the first call ask, whatever the clock says.
 */
let checkedAt = Number.NEGATIVE_INFINITY;

/** Whether devices on the shop's own network can be reached. Unless it is silent, a refusal is explained to the user. */
export async function validateLocalNetworkAccess(silent = false): Promise<boolean> {
  if (Date.now() - checkedAt < ASK_AGAIN_AFTER) return true;
  const isAllowed = await isLocalNetworkAccessAllowed();
  checkedAt = Date.now();
  if (isAllowed || silent) return isAllowed;
  const pressed = await showMessageBox(
    translate('labels.permissions.localNetwork.title'),
    translate('labels.permissions.localNetwork.message'),
    [translate('labels.button.cancel'), translate('labels.permissions.localNetwork.openSettings')],
  );
  // Buttons count from 0, so 1 is the one that opens the settings. The answer stays false, as
  // nothing has been granted yet.
  if (pressed === 1) localNetworkPrivacy()?.openSettings();
  return false;
}
