import { appPermissions } from '@/core/platform/appPermissions';
import { showMessageBox } from '@/core/platform/messageBox';
import { perStore } from '@/core/store/holder';
import { translate } from '@/translations/translate';

const HOUR = 3_600_000;

const shown = perStore(() => ({ at: Number.NEGATIVE_INFINITY }));

/** Tells where to allow Bluetooth once the system asks no more; whoever doesn't want to hears it once an hour. */
export async function promptOpenSettings(): Promise<void> {
  if (Date.now() - shown().at < HOUR) return;
  shown().at = Date.now();
  const pressed = await showMessageBox(
    translate('labels.permissions.bluetooth.title'),
    translate('labels.permissions.bluetooth.message'),
    [translate('labels.button.cancel'), translate('labels.permissions.bluetooth.openSettings')],
  );
  if (pressed === 1) appPermissions()?.openSettings();
}
