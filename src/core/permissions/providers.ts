import type { PermissionResult } from './result';
import { GRANTED } from './result';

export type PermissionName = 'camera' | 'notifications' | 'bluetooth' | 'fineLocation';

export interface PermissionProvider {
  getStatus(): Promise<PermissionResult>;
  request(): Promise<PermissionResult>;
}

export type PermissionProviders = Readonly<Record<PermissionName, PermissionProvider>>;

const granted: PermissionProvider = { getStatus: async () => GRANTED, request: async () => GRANTED };

/** The desktop asks nobody. */
export const devicePermissionsStub: PermissionProviders = {
  camera: granted,
  notifications: granted,
  bluetooth: granted,
  fineLocation: granted,
};

let providers = devicePermissionsStub;

export const permissionProviders = (): PermissionProviders => providers;

/** For a handheld's shell, which asks the system. */
export function setPermissionProviders(given: PermissionProviders): void {
  providers = given;
}

export const ANDROID_MANAGED_PERMISSIONS: readonly string[] = [
  'android.permission.CAMERA',
  'android.permission.POST_NOTIFICATIONS',
  'android.permission.BLUETOOTH_CONNECT',
  'android.permission.BLUETOOTH_SCAN',
  'android.permission.BLUETOOTH_ADVERTISE',
  'android.permission.ACCESS_FINE_LOCATION',
];
