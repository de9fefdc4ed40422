/*
 * Numbers the kinds of hardware and gives each its title, its icon and its place among the choices
 * for adding a device. The numbers are what the model lists compare a model's type with, so they
 * must stay in step with the types given there. Whether the two kinds for the web are offered is
 * settled once, when the module loads.
 */
import type { IconName } from '@/components/icons/glyphs';
import { isWeb } from '@/core/platform/platform';
import type { PlainTranslationKey } from '@/translations/key';

/** The kinds of devices. */
export const HardwareType = {
  Printer: 0,
  Scanner: 1,
  Scale: 2,
  PaymentTerminal: 3,
  MagnetCardReader: 4,
  IdCardReader: 5,
  CashDrawer: 6,
  DistanceReader: 7,
} as const;

/**
 * The union of the numbers 0 to 7, derived from the object so that a new kind widens it by itself.
 */
export type HardwareTypeValue = (typeof HardwareType)[keyof typeof HardwareType];

/**
 * Checked against the known kinds when it is built, yet typed to be asked with any number. Unlike
 * the record of icons, a map lets a forgotten kind compile.
 */
const TITLES: ReadonlyMap<number, PlainTranslationKey> = new Map<HardwareTypeValue, PlainTranslationKey>([
  [HardwareType.Printer, 'labels.hardware.printer'],
  [HardwareType.Scanner, 'labels.hardware.barcodeReader'],
  [HardwareType.MagnetCardReader, 'labels.hardware.magnetCardReader'],
  [HardwareType.Scale, 'labels.hardware.scale'],
  [HardwareType.PaymentTerminal, 'labels.hardware.terminal'],
  [HardwareType.CashDrawer, 'labels.hardware.cashDrawer'],
  [HardwareType.IdCardReader, 'labels.hardware.idCardReader'],
  [HardwareType.DistanceReader, 'labels.hardware.distanceReader'],
]);

/**
 * A number outside the table, such as 99, gets the title for an unknown device.
 */
export const getDeviceTypeTitle = (type: number): PlainTranslationKey =>
  TITLES.get(type) ?? 'labels.hardware.unknownDevice';

/**
 * The record type demands an icon for every kind, so a new one won't compile without it.
 */
export const HARDWARE_TYPE_ICONS: Readonly<Record<HardwareTypeValue, IconName>> = {
  [HardwareType.Printer]: 'printer-outline',
  [HardwareType.Scanner]: 'barcode-scan',
  [HardwareType.MagnetCardReader]: 'credit-card-scan-outline',
  [HardwareType.Scale]: 'scale',
  [HardwareType.PaymentTerminal]: 'credit-card-outline',
  [HardwareType.CashDrawer]: 'cash-register',
  [HardwareType.IdCardReader]: 'card-account-details-outline',
  [HardwareType.DistanceReader]: 'nfc-variant',
};

/** What can be added, in the order in which it is offered. */
export const HardwareTypeOptions: readonly HardwareTypeValue[] = [
  HardwareType.Printer,
  HardwareType.Scanner,
  HardwareType.MagnetCardReader,
  HardwareType.Scale,
  HardwareType.PaymentTerminal,
  HardwareType.CashDrawer,
  ...(isWeb ? [HardwareType.IdCardReader, HardwareType.DistanceReader] : []),
];

export const HARDWARE_ADD_STEPS = [
  { key: 'hwType', title: 'labels.hardware.type' },
  { key: 'hwModel', title: 'labels.hardware.modelOrType' },
  { key: 'hwParams', title: 'labels.hardware.configuration' },
] as const;
