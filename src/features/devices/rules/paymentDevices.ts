import { service } from '@/core/services';
import type { Device } from '../types';
import { PAYMENT_TERMINALS } from './modelLists';
import {
  ADYEN_NYC1_CARD_READER,
  ADYEN_TAP_TO_PAY,
  ASHBURN_CARD_PAYMENT_TERMINAL,
  ASHBURN_PRINTER,
  INGENICO_DX8000_PAYMENT,
  INGENICO_DX8000_PRINTER,
  ZIINA_TAP_TO_PAY,
} from './models';

type Devices = readonly Device[];

/** Cards are held to the device itself. */
export const TAP_TO_PAY_DEVICE_IDS: readonly number[] = [ZIINA_TAP_TO_PAY, ADYEN_TAP_TO_PAY];
export const ADYEN_SDK_CARD_PAYMENT_DEVICE_IDS: readonly number[] = [...TAP_TO_PAY_DEVICE_IDS, ADYEN_NYC1_CARD_READER];

/** Some Android builds come without the library that these need. */
const hasSdk = (): boolean => service('isAdyenSDKBundled')?.() ?? true;

export const isCardPaymentDeviceUsable = (model: number): boolean =>
  !ADYEN_SDK_CARD_PAYMENT_DEVICE_IDS.includes(model) || hasSdk();

export const isTraditionalCardPaymentDevice = (model: number): boolean =>
  PAYMENT_TERMINALS.includes(model) && !TAP_TO_PAY_DEVICE_IDS.includes(model);

const findModel = (devices: Devices, model: number): Device | undefined =>
  devices.find(({ deviceId }) => deviceId === model);

export const getCardPaymentDevice = (devices: Devices): Device | undefined =>
  devices.find(({ deviceId }) => isTraditionalCardPaymentDevice(deviceId) && isCardPaymentDeviceUsable(deviceId));
export const isCardPaymentDeviceAvailable = (devices: Devices): boolean => getCardPaymentDevice(devices) !== undefined;

export const getAdyenTapToPayDevice = (devices: Devices): Device | undefined => findModel(devices, ADYEN_TAP_TO_PAY);
export const isAdyenTapToPayDeviceAvailable = (devices: Devices): boolean =>
  getAdyenTapToPayDevice(devices) !== undefined && hasSdk();

export const getAdyenCardReaderDevice = (devices: Devices): Device | undefined =>
  findModel(devices, ADYEN_NYC1_CARD_READER);
export const isAdyenCardReaderDeviceAvailable = (devices: Devices): boolean =>
  getAdyenCardReaderDevice(devices) !== undefined && hasSdk();

export const getZiinaTapToPayDevice = (devices: Devices): Device | undefined => findModel(devices, ZIINA_TAP_TO_PAY);
export const isZiinaTapToPayDeviceAvailable = (devices: Devices): boolean =>
  getZiinaTapToPayDevice(devices) !== undefined && hasSdk();

export const getTapToPayDevice = (devices: Devices, isAdyenAllowed: boolean): Device | undefined =>
  devices.find(
    ({ deviceId }) =>
      TAP_TO_PAY_DEVICE_IDS.includes(deviceId) &&
      isCardPaymentDeviceUsable(deviceId) &&
      (isAdyenAllowed || deviceId !== ADYEN_TAP_TO_PAY),
  );

export const isAshburnDevice = ({ deviceId }: Pick<Device, 'deviceId'>): boolean =>
  deviceId === ASHBURN_CARD_PAYMENT_TERMINAL || deviceId === ASHBURN_PRINTER;

/** The handheld terminal that the till itself runs on, or the printer in it. */
export const isDX8000Device = ({ deviceId }: Pick<Device, 'deviceId'>): boolean =>
  deviceId === INGENICO_DX8000_PAYMENT || deviceId === INGENICO_DX8000_PRINTER;

/** By what the reader last told of itself. */
export const isCardReaderConnected = (status: { state?: string } | null | undefined): boolean =>
  status?.state === 'Connected';
