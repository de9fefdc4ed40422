/*
 * Decides who answers questions about permissions: the shell's own providers where it brings them,
 * otherwise stubs that report everything as granted. The choice is made again at each call, so
 * nothing here holds on to a shell.
 */
import type { PermissionResult } from './result';
import { GRANTED } from './result';

export type PermissionName = 'camera' | 'notifications' | 'bluetooth' | 'fineLocation';

export interface PermissionProvider {
  getStatus(): Promise<PermissionResult>;
  request(): Promise<PermissionResult>;
}

/**
 * A name added to PermissionName won't compile until the stub below has a provider for it.
 */
export type PermissionProviders = Readonly<Record<PermissionName, PermissionProvider>>;

const granted: PermissionProvider = { getStatus: async () => GRANTED, request: async () => GRANTED };

/** The desktop asks nobody, nor does a shell that brings no questions along. */
const devicePermissionsStub: PermissionProviders = {
  camera: granted,
  notifications: granted,
  bluetooth: granted,
  fineLocation: granted,
};

export const permissionProviders = (): PermissionProviders =>
  globalThis.tillShell?.permissions ?? devicePermissionsStub;

/**
 * Android's own names, handed to the recovery as one list; Bluetooth alone takes three.
 */
export const ANDROID_MANAGED_PERMISSIONS: readonly string[] = [
  'android.permission.CAMERA',
  'android.permission.POST_NOTIFICATIONS',
  'android.permission.BLUETOOTH_CONNECT',
  'android.permission.BLUETOOTH_SCAN',
  'android.permission.BLUETOOTH_ADVERTISE',
  'android.permission.ACCESS_FINE_LOCATION',
];
