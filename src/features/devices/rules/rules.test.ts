/*
 * Checks the rules for devices against real model numbers: which models a platform has, what opens
 * the cash drawer, which reader or terminal is preferred, what may be added, and how stored
 * settings are read. The facts about the models aren't mocked, so a change to a model's type,
 * platforms or place in the list can break these expectations. Device lists are written in short
 * form and expanded by one helper.
 */
import { expect, test } from 'vitest';
import { normalizeParity } from '@/core/platform/serialLine';
import type { Device } from '../types';
import type { AddableContext } from './addableModels';
import { filterAddableHardwareDeviceOptions } from './addableModels';
import { getPreferredIdCardReaderDevice } from './cardReaders';
import { describeUsbSerialDevice, parseUsbSerialDeviceInfo } from './deviceInfo';
import { modelLists } from './modelLists';
import { getCardPaymentDevice, getTapToPayDevice } from './paymentDevices';
import { resolveCashDrawerTarget } from './printers';
import { getDeviceIconName, getTitleKey } from './titles';

/**
 * A bare number becomes a device with nothing but its model; a pair adds fields, so [4, { port:
 * 'COM3' }] is a drawer on COM3.
 */
const listOf = (...devices: (number | [model: number, fields: Partial<Device>])[]): Device[] =>
  devices.map((device) => (typeof device === 'number' ? { deviceId: device } : { deviceId: device[0], ...device[1] }));

test('each platform has the models that it can use', () => {
  // The platform is passed in, so all three can be checked in one run, whatever platform the tests
  // run on.
  const [desktop, android, ios] = (['web', 'android', 'ios'] as const).map(modelLists);
  // Lists that aren't named here go unchecked, but a named one must match in full and in order:
  // scales come as 56, 15 because the models are listed so.
  expect(desktop).toMatchObject({
    PAYMENT_TERMINALS: [27, 71, 73],
    CARD_TERMINAL_PRINTERS: [31, 72],
    ID_CARD_READERS: [27, 71],
    SCALES: [56, 15],
    DEDICATED_ID_CARD_READERS: [32],
  });
  expect(android).toMatchObject({
    PAYMENT_TERMINALS: [27, 55, 67, 65, 71, 81, 82, 83, 73],
    CARD_TERMINAL_PRINTERS: [31, 68, 66, 72, 74],
    DISTANCE_READERS: [],
    SCALES: [56, 15],
  });
  expect(ios).toMatchObject({ SCALES: [56], DEDICATED_ID_CARD_READERS: [] });
  // 66 is a known model without an icon of its own, though it has a title; 999 is unknown and
  // lacks both.
  expect([66, 999].map(getDeviceIconName)).toEqual(['device-unknown', 'device-unknown']);
  expect([66, 999].map(getTitleKey)).toEqual([
    'labels.hardware.ingenicoDX8000Printer',
    'labels.hardware.unknownDevice',
  ]);
});

/**
 * A driver port together with a destination cashpoint is what makes a printer remote.
 */
const REMOTE = { port: 'DRV', destinationCashpoint: 5 };

// Each row holds the words for the test's name, the devices, whether it is Windows, and the model
// expected. In the third row the drawer's port is TCP and 31 belongs to a card terminal, so 79 is
// left. In the fourth the first receipt printer is remote, and the search doesn't go on to 14.
test.each<[string, Device[], boolean, number | undefined]>([
  ['on Windows the drawer on a serial port', listOf(14, [4, { port: 'COM3' }]), true, 4],
  ['elsewhere the printer', listOf(14, [4, { port: 'COM3' }]), false, 14],
  ['the printer of a drawer without a port of its own', listOf([4, { port: 'TCP' }], 31, 79), true, 79],
  ['nobody when the first printer stands elsewhere', listOf([79, REMOTE], [14, { port: 'TCP' }]), true, undefined],
  ['a driver on Windows', listOf([14, { port: 'DRV' }]), true, 14],
  ['no driver elsewhere', listOf([14, { port: 'DRV' }]), false, undefined],
])('the cash drawer is opened by %s', (_who, devices, isOnWindows, model) => {
  expect(resolveCashDrawerTarget(devices, isOnWindows)?.deviceId).toBe(model);
});

test('the one that serves best is picked, not the first that could', () => {
  expect(getPreferredIdCardReaderDevice(listOf(27, 32))?.deviceId).toBe(32);
  // 82 comes first but is tap-to-pay, and 73 stands before 27.
  expect(getCardPaymentDevice(listOf(82, 14, 73, 27))?.deviceId).toBe(73);
  expect([true, false].map((isAllowed) => getTapToPayDevice(listOf(82, 81), isAllowed)?.deviceId)).toEqual([82, 81]);
});

test('only what this till can use, and lacks, may be added', () => {
  const all: AddableContext = {
    savedDevices: { 14: true },
    supportedDevices: { 14: true, 79: true, 81: true, 82: true, 83: true },
    adyenMobileSdkEligible: true,
    adyenTapToPayEnabled: true,
    adyenSDKPlatformSupported: true,
    adyenSDKBundled: true,
  };
  const models = [14, 15, 79, 81, 82, 83];
  // 14 is saved already and 15 isn't supported, so both drop out before any SDK rule is asked.
  expect(filterAddableHardwareDeviceOptions(models, all)).toEqual([79, 81, 82, 83]);
  expect(filterAddableHardwareDeviceOptions(models, { ...all, adyenTapToPayEnabled: false })).toEqual([79, 81, 83]);
  // 81 stays, as it needs the SDK but not the company's eligibility.
  expect(filterAddableHardwareDeviceOptions(models, { ...all, adyenMobileSdkEligible: false })).toEqual([79, 81]);
  expect(filterAddableHardwareDeviceOptions(models, { ...all, adyenSDKBundled: false })).toEqual([79]);
});

test('settings that were typed or stored in another way are understood, or taken for none', () => {
  expect([' E ', 'odd', 'mark', null].map(normalizeParity)).toEqual(['even', 'odd', 'none', 'none']);
  const adapter = { vendorId: 0x1a86, productId: 0x7523, serialNumber: null, productName: null };
  // One good record, then ids of which one is a text, an older Bluetooth record that isn't JSON,
  // and an empty text; the last three give null.
  const infos = [JSON.stringify(adapter), '{"vendorId":"1","productId":2}', 'Epson_TM', ''];
  expect(infos.map((deviceInfo) => parseUsbSerialDeviceInfo({ deviceInfo }))).toEqual([adapter, null, null, null]);
  // Without a product name the ids stand in for it, in hex of at least four digits.
  expect(describeUsbSerialDevice(adapter)).toBe('1a86:7523');
});
