/*
 * Picks the device that takes card payments from a till's list, and tells whether it can be used.
 * Terminals at the counter and tap-to-pay models are kept apart through the facts of each model.
 * Models that need the SDK also depend on a service that is asked anew at each call; where that
 * service is absent, the SDK counts as present. Searches return the first match, so the order of
 * the list matters.
 */
import { service } from '@/core/services';
import { deviceFacts } from '../facts';
import type { Device } from '../types';
import { PAYMENT_TERMINALS } from './modelLists';
import { ADYEN_NYC1_CARD_READER, ADYEN_TAP_TO_PAY, ZIINA_TAP_TO_PAY } from './models';

type Devices = readonly Device[];

/** Some Android builds come without the library that these need. */
const hasSdk = (): boolean => service('isAdyenSDKBundled')?.() ?? true;

/**
 * A model without facts, or one that doesn't need the SDK, counts as usable, and the service isn't
 * asked.
 */
export const isCardPaymentDeviceUsable = (model: number): boolean => !deviceFacts(model)?.needsSdk || hasSdk();

/**
 * PAYMENT_TERMINALS holds the tap-to-pay models too where the platform has them, hence the second
 * condition.
 */
const isTraditionalCardPaymentDevice = (model: number): boolean =>
  PAYMENT_TERMINALS.includes(model) && !deviceFacts(model)?.isTapToPay;

const findModel = (devices: Devices, model: number): Device | undefined =>
  devices.find(({ deviceId }) => deviceId === model);

/** The terminal that took a payment; for a payment that names none, the first one at the counter. */
export const getPaymentTerminalDevice = (devices: Devices, deviceId?: number | null): Device | undefined =>
  deviceId ? findModel(devices, deviceId) : devices.find((device) => isTraditionalCardPaymentDevice(device.deviceId));

/**
 * Stricter than the lookup for a past payment: a terminal whose SDK is absent is passed over for
 * the next one. Of 82, 14, 73 and 27 it takes 73, as 82 is tap-to-pay and 14 a printer.
 */
export const getCardPaymentDevice = (devices: Devices): Device | undefined =>
  devices.find(({ deviceId }) => isTraditionalCardPaymentDevice(deviceId) && isCardPaymentDeviceUsable(deviceId));
export const isCardPaymentDeviceAvailable = (devices: Devices): boolean => getCardPaymentDevice(devices) !== undefined;

/**
 * Gives the record even when the SDK is absent; the check below asks for both.
 */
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

/**
 * Barring Adyen skips that one model and the search goes on: of 82 and 81 it gives 82 when
 * allowed, else 81. The platform's model lists play no part here.
 */
export const getTapToPayDevice = (devices: Devices, isAdyenAllowed: boolean): Device | undefined =>
  devices.find(
    ({ deviceId }) =>
      deviceFacts(deviceId)?.isTapToPay &&
      isCardPaymentDeviceUsable(deviceId) &&
      (isAdyenAllowed || deviceId !== ADYEN_TAP_TO_PAY),
  );

/**
 * True for any model whose facts name this terminal, not just for the one that takes payments.
 */
export const isAshburnDevice = ({ deviceId }: Pick<Device, 'deviceId'>): boolean =>
  deviceFacts(deviceId)?.terminal === 'ashburn';

/** The handheld terminal that the till itself runs on, or the printer in it. */
export const isDX8000Device = ({ deviceId }: Pick<Device, 'deviceId'>): boolean =>
  deviceFacts(deviceId)?.terminal === 'voicecom';

/** By what the reader last told of itself. */
export const isCardReaderConnected = (status: { state?: string } | null | undefined): boolean =>
  status?.state === 'Connected';
