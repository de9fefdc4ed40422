// What a handheld's shell brings along, played in the page: payment software, a bar in the place of the system's, pushed messages.
import { envConfig } from '@/core/constants/environment';
import { browserDevice } from '@/core/platform/browserDevice';
import { platformName } from '@/core/platform/platform';
import type { PushClient } from '@/core/platform/pushClient';
import { paymentSdk } from '../../backoffice/paymentSdk';
import { TerminalCloud } from '../../backoffice/terminalCloud';
import type { Ending } from '../../backoffice/terminalSoftware';
import { TerminalSoftware } from '../../backoffice/terminalSoftware';

const WEEK = 7 * 24 * 60 * 60_000;

const software = new TerminalSoftware();
const cloud = new TerminalCloud();
const sdk = paymentSdk(cloud);

const told = (state: object) => async () => JSON.stringify(state);
const done = async (): Promise<void> => {};

/** A reader that lies beside the device, and wants new software soon. */
const cardReader = {
  launchDeviceManager: done,
  subscribeCardReaderState: done,
  unsubscribeCardReaderState: done,
  prepareCardReaderForTransaction: done,
  reconnectCardReader: done,
  getCardReaderState: told({
    state: 'Connected',
    connectionTransport: 'Bluetooth',
    model: 'NYC1',
    serialNumber: '000158',
    pinCapable: true,
    firmwareInfo: { firmwareVersion: '1.8.2' },
    batteryInfo: { percentage: 64, isCharging: false },
  }),
  getDockState: told({ state: 'Connected', dockType: 'D1', serialNumber: '000159', firmwareVersion: '1.0.4' }),
  getFirmwareUpdateState: told({ state: 'DeviceUpdateAvailable', requiredDate: Date.now() + WEEK / 2 }),
  getDockFirmwareUpdateSummary: told({ available: true, requiredDate: Date.now() + 2 * WEEK }),
};

/** A tablet that is just too small for the large payment screen. */
const display = {
  widthInInches: 8.4,
  heightInInches: 5.2,
  widthInDp: 1280,
  heightInDp: 800,
  density: 1.5,
  xdpi: 224,
  ydpi: 224,
  densityDpi: 240,
  densityIsValid: true,
  isTabletSized: true,
  widthRequiresKioskMode: false,
  isLandscape: true,
  nfcStatus: 'enabled',
} as const;

/** Makers who hide the system's own bar bring new versions themselves. */
let maker = 'topwise';
let push: Parameters<PushClient['listen']>[1]['message'] = () => {};
let letGuestGo = (): void => {};

globalThis.tillShell ??= {};
const shell = globalThis.tillShell;

if (platformName === 'android') {
  envConfig.ASHBURN_MODE_KEY = 'of its maker';
  const module = { ...sdk.module, operations: { ...sdk.module.operations, ...cardReader } };
  globalThis.tillNativeModules = {
    ...globalThis.tillNativeModules,
    ...software.modules,
    AdyenSdkModule: module,
    ZiinaSdkModule: sdk.module,
  };
  shell.deviceService = {
    ...browserDevice,
    manufacturer: async () => maker,
    watchNetwork(listener) {
      listener({ type: 'wifi', strength: 80 });
      return () => {};
    },
    getKioskDisplayMetrics: async () => display,
  };
  shell.pushClient = {
    listen(_icon, on) {
      push = on.message;
    },
    register: async () => 'token',
    isRegistered: async () => true,
    subscribe: done,
    unsubscribe: done,
    notify: () => {},
  };
}

export const handheld = {
  /** The next guests stand at the terminal until somebody lets them go. */
  keepGuests(): void {
    const wait = () =>
      new Promise<void>((resolve) => {
        letGuestGo = resolve;
      });
    software.meanwhile = wait;
    cloud.courseOf = () => ({ takes: 600_000 });
  },
  /** The guest at the terminal is done, and so are all others from now on. */
  letGuestsGo(): void {
    software.meanwhile = done;
    cloud.courseOf = () => ({});
    letGuestGo();
  },
  /** How the next payment at a built-in terminal ends. */
  endNext: (ending: Ending) => void software.endings.push(ending),
  tellProgress: (customerMessage: string) => software.tell({ eventId: 1, customerMessage }),
  /** The next payment by the maker's software fails before any card is read. */
  failNext(code: string): void {
    sdk.fails = { code, message: 'Failed' };
  },
  push: (title: string, body: string) => push({ category: 'sharedOrders', title, body }),
  /** There is a newer version in the store; the till looks for one when somebody begins to work. */
  renewApp(): void {
    maker = 'Sunmi';
    shell.appStore = {
      checkVersion: async () => ({
        isNeeded: true,
        currentVersion: '2.0.0',
        latestVersion: '9.9.9',
        storeUrl: 'market://till',
      }),
      canOpen: async () => true,
    };
  },
};
