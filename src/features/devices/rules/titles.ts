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
import * as deviceModels from './models';

const MODEL_TITLES: ReadonlyMap<number, PlainTranslationKey> = new Map([
  [deviceModels.BARCODE_READER_HASHTAG, 'labels.hardware.barcodeReaderHashtag'],
  [deviceModels.BARCODE_READER_BELL, 'labels.hardware.barcodeReaderBell'],
  [deviceModels.BARCODE_READER_TILDE, 'labels.hardware.barcodeReaderTilde'],
  [deviceModels.CASHBOX, 'labels.hardware.cashDrawer'],
  [deviceModels.RECEIPT_PRINTER, 'labels.hardware.receiptPrinter'],
  [deviceModels.COM_SCALE, 'labels.hardware.comScale'],
  [deviceModels.ORDER_PRINTER_1, 'labels.hardware.orderPrinter1'],
  [deviceModels.ORDER_PRINTER_2, 'labels.hardware.orderPrinter2'],
  [deviceModels.ORDER_PRINTER_3, 'labels.hardware.orderPrinter3'],
  [deviceModels.MAGNET_CARD_READER_KB111, 'labels.hardware.magnetCardReaderKB111'],
  [deviceModels.INGENICO_CARD_PAYMENT_TERMINAL, 'labels.hardware.ingenico'],
  [deviceModels.INGENICO_TERMINAL_PRINTER, 'labels.hardware.ingenicoPrinter'],
  [deviceModels.OMNIKEY_CARD_READER, 'labels.hardware.omnikey'],
  [deviceModels.MAGNET_CARD_READER_CUSTOM, 'labels.hardware.magnetCardReaderCustom'],
  [deviceModels.BARCODE_READER_CUSTOM, 'labels.hardware.barcodeReader'],
  [deviceModels.IRONLOGIC_Z2USB, 'labels.hardware.ironLogicZ2Usb'],
  [deviceModels.IRONLOGIC_Z2USB_ARGOS, 'labels.hardware.ironLogicZ2UsbArgos'],
  [deviceModels.ROSSLARE_WIEGAND_32, 'labels.hardware.rosslareWiegand32'],
  [deviceModels.ASHBURN_CARD_PAYMENT_TERMINAL, 'labels.hardware.ashburnTerminal'],
  [deviceModels.SUN_MI_S2_SCALE, 'labels.hardware.sunMiScale'],
  [deviceModels.ORDER_PRINTER_4, 'labels.hardware.orderPrinter4'],
  [deviceModels.ORDER_PRINTER_5, 'labels.hardware.orderPrinter5'],
  [deviceModels.ORDER_PRINTER_6, 'labels.hardware.orderPrinter6'],
  [deviceModels.ORDER_PRINTER_7, 'labels.hardware.orderPrinter7'],
  [deviceModels.ORDER_PRINTER_8, 'labels.hardware.orderPrinter8'],
  [deviceModels.ORDER_PRINTER_9, 'labels.hardware.orderPrinter9'],
  [deviceModels.ORDER_PRINTER_10, 'labels.hardware.orderPrinter10'],
  [deviceModels.INGENICO_DX8000_PAYMENT, 'labels.hardware.ingenicoDX8000'],
  [deviceModels.INGENICO_DX8000_PRINTER, 'labels.hardware.ingenicoDX8000Printer'],
  [deviceModels.TOPWISE_PAYMENT, 'labels.hardware.topwisePayment'],
  [deviceModels.TOPWISE_PRINTER, 'labels.hardware.topwisePrinter'],
  [deviceModels.ADYEN_PAYMENT, 'labels.hardware.adyen'],
  [deviceModels.ADYEN_PRINTER, 'labels.hardware.adyenPrinter'],
  [deviceModels.PAYNT_PAX_LOCAL_LINK, 'labels.hardware.paynt.payntLocalLink'],
  [deviceModels.ASHBURN_PRINTER, 'labels.hardware.ashburnPrinter'],
  [deviceModels.RECEIPT_PRINTER_2, 'labels.hardware.receiptPrinter2'],
  [deviceModels.RECEIPT_PRINTER_3, 'labels.hardware.receiptPrinter3'],
  [deviceModels.ZIINA_TAP_TO_PAY, 'labels.hardware.ziinaTapToPay'],
  [deviceModels.ADYEN_TAP_TO_PAY, 'labels.hardware.adyenTapToPay'],
  [deviceModels.ADYEN_NYC1_CARD_READER, 'labels.hardware.adyenNyc1CardReader'],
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

type HardwareTypeValue = (typeof HardwareType)[keyof typeof HardwareType];

interface HardwareClass {
  title: PlainTranslationKey;
  icon: IconName;
  models: readonly number[];
}

/** The kinds of devices, each with the models that this till can use. */
const HARDWARE_CLASSES: Readonly<Record<HardwareTypeValue, HardwareClass>> = {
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
