import type { PermissionProviders } from '@/core/permissions/providers';
import type { AppPermissions } from './appPermissions';
import type { AppStore } from './appStore';
import type { BackgroundExecution } from './backgroundExecution';
import type { BarcodeCamera } from './barcodeCamera';
import type { BleManager } from './bluetooth';
import type { BuiltInScale } from './builtInScale';
import type { DeviceService } from './deviceService';
import type { LocalNetworkPrivacy } from './localNetwork';
import type { PushClient } from './pushClient';
import type { SystemMessages } from './systemMessages';
import type { UsbSerial } from './usbSerial';

/** What a handheld's shell can do for the page. Each device brings what it has; docs/handhelds.md says what it is for. */
export interface TillShell {
  deviceService?: DeviceService;
  permissions?: PermissionProviders;
  appPermissions?: AppPermissions;
  localNetworkPrivacy?: LocalNetworkPrivacy;
  backgroundExecution?: BackgroundExecution;
  appStore?: AppStore;
  pushClient?: PushClient;
  barcodeCamera?: BarcodeCamera;
  systemMessages?: SystemMessages;
  bluetooth?: BleManager;
  usbSerial?: UsbSerial;
  builtInScale?: BuiltInScale;
}

declare global {
  /** Filled by the shell before the page's first script; absent on the desktop and in a plain browser. */
  var tillShell: TillShell | undefined;
}
