import type { IconName } from '@/components/icons/glyphs';
import { isWeb } from '@/core/platform/platform';
import type { PlainTranslationKey } from '@/translations/key';
import {
  CASH_DRAWERS,
  DEDICATED_ID_CARD_READERS,
  DISTANCE_READERS,
  MAGNET_CARD_READERS,
  PAYMENT_TERMINALS,
  PRINTERS,
  SCALES,
  SCANNERS,
} from './modelLists';

const MODEL_TITLES: ReadonlyMap<number, PlainTranslationKey> = new Map([
  [1, 'labels.hardware.barcodeReaderHashtag'],
  [2, 'labels.hardware.barcodeReaderBell'],
  [3, 'labels.hardware.barcodeReaderTilde'],
  [4, 'labels.hardware.cashDrawer'],
  [14, 'labels.hardware.receiptPrinter'],
  [15, 'labels.hardware.comScale'],
  [20, 'labels.hardware.orderPrinter1'],
  [21, 'labels.hardware.orderPrinter2'],
  [22, 'labels.hardware.orderPrinter3'],
  [25, 'labels.hardware.magnetCardReaderKB111'],
  [27, 'labels.hardware.ingenico'],
  [31, 'labels.hardware.ingenicoPrinter'],
  [32, 'labels.hardware.omnikey'],
  [34, 'labels.hardware.magnetCardReaderCustom'],
  [35, 'labels.hardware.barcodeReader'],
  [47, 'labels.hardware.ironLogicZ2Usb'],
  [50, 'labels.hardware.ironLogicZ2UsbArgos'],
  [54, 'labels.hardware.rosslareWiegand32'],
  [55, 'labels.hardware.ashburnTerminal'],
  [56, 'labels.hardware.sunMiScale'],
  [58, 'labels.hardware.orderPrinter4'],
  [59, 'labels.hardware.orderPrinter5'],
  [60, 'labels.hardware.orderPrinter6'],
  [61, 'labels.hardware.orderPrinter7'],
  [62, 'labels.hardware.orderPrinter8'],
  [63, 'labels.hardware.orderPrinter9'],
  [64, 'labels.hardware.orderPrinter10'],
  [65, 'labels.hardware.ingenicoDX8000'],
  [66, 'labels.hardware.ingenicoDX8000Printer'],
  [67, 'labels.hardware.topwisePayment'],
  [68, 'labels.hardware.topwisePrinter'],
  [71, 'labels.hardware.adyen'],
  [72, 'labels.hardware.adyenPrinter'],
  [73, 'labels.hardware.paynt.payntLocalLink'],
  [74, 'labels.hardware.ashburnPrinter'],
  [79, 'labels.hardware.receiptPrinter2'],
  [80, 'labels.hardware.receiptPrinter3'],
  [81, 'labels.hardware.ziinaTapToPay'],
  [82, 'labels.hardware.adyenTapToPay'],
  [83, 'labels.hardware.adyenNyc1CardReader'],
]);

export const getTitleKey = (model: number): PlainTranslationKey =>
  MODEL_TITLES.get(model) ?? 'labels.hardware.unknownDevice';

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

export type HardwareTypeValue = (typeof HardwareType)[keyof typeof HardwareType];

interface HardwareClass {
  title: PlainTranslationKey;
  icon: IconName;
  models: readonly number[];
}

/** The kinds of devices, each with the models that this till can use. */
export const HARDWARE_CLASSES: Readonly<Record<HardwareTypeValue, HardwareClass>> = {
  [HardwareType.Printer]: { title: 'labels.hardware.printer', icon: 'printer-outline', models: PRINTERS },
  [HardwareType.Scanner]: { title: 'labels.hardware.barcodeReader', icon: 'barcode-scan', models: SCANNERS },
  [HardwareType.MagnetCardReader]: {
    title: 'labels.hardware.magnetCardReader',
    icon: 'credit-card-scan-outline',
    models: MAGNET_CARD_READERS,
  },
  [HardwareType.Scale]: { title: 'labels.hardware.scale', icon: 'scale', models: SCALES },
  [HardwareType.PaymentTerminal]: {
    title: 'labels.hardware.terminal',
    icon: 'credit-card-outline',
    models: PAYMENT_TERMINALS,
  },
  [HardwareType.CashDrawer]: { title: 'labels.hardware.cashDrawer', icon: 'cash-register', models: CASH_DRAWERS },
  [HardwareType.IdCardReader]: {
    title: 'labels.hardware.idCardReader',
    icon: 'card-account-details-outline',
    models: DEDICATED_ID_CARD_READERS,
  },
  [HardwareType.DistanceReader]: {
    title: 'labels.hardware.distanceReader',
    icon: 'nfc-variant',
    models: DISTANCE_READERS,
  },
};

export const HARDWARE_TYPE_ICONS = Object.fromEntries(
  Object.entries(HARDWARE_CLASSES).map(([type, { icon }]) => [type, icon]),
) as Readonly<Record<HardwareTypeValue, IconName>>;

const classOf = (type: number): HardwareClass | undefined =>
  Object.hasOwn(HARDWARE_CLASSES, type) ? HARDWARE_CLASSES[type as HardwareTypeValue] : undefined;

export const getDeviceTypeTitle = (type: number): PlainTranslationKey =>
  classOf(type)?.title ?? 'labels.hardware.unknownDevice';

/** Of a device that this till can use, or "unknown". */
export function getDeviceIconName(model: number): IconName {
  if (PRINTERS.includes(model)) return 'printer';
  return Object.values(HARDWARE_CLASSES).find(({ models }) => models.includes(model))?.icon ?? 'device-unknown';
}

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
