import { DevicePort } from '@/core/constants/enums';
import { builtInScale } from '@/core/platform/builtInScale';
import { hostApi } from '@/core/platform/hostApi';
import { platformName } from '@/core/platform/platform';
import { usbSerial } from '@/core/platform/usbSerial';
import type { PlainTranslationKey } from '@/translations/key';
import type { HardwareTypeValue } from './rules/hardwareTypes';
import { HardwareType } from './rules/hardwareTypes';
import * as models from './rules/models';
import {
  COM_SCALE_DEFAULT_BAUD,
  COM_SCALE_DEFAULT_DATA_BITS,
  COM_SCALE_DEFAULT_PARITY,
  COM_SCALE_DEFAULT_PROTOCOL,
  COM_SCALE_DEFAULT_STOP_BITS,
  DISTANCE_READER_DEFAULT_BAUD,
  DISTANCE_READER_DEFAULT_DATA_BITS,
  DISTANCE_READER_DEFAULT_PARITY,
  DISTANCE_READER_DEFAULT_STOP_BITS,
} from './rules/serialSettings';
import type { Device } from './types';

/** What a model of device is, for whoever meets one. */
export interface DeviceFacts {
  /** By the number that the back office knows. */
  model: number;
  type: HardwareTypeValue;
  title: PlainTranslationKey;
  /** Where it can be used, when not everywhere. */
  platforms?: readonly (typeof platformName)[];
  /** Whether there is a way to it from this device; a tablet's browser has none to a serial port. */
  isWithinReach?: () => boolean;
  /** Still in use here and there, but nobody can add one. */
  isOutdated?: true;
  /** The settings show it, but the user can't change it. */
  isFixed?: true;
  /** What a new device begins with, beside its model. */
  baseConfig?: Readonly<Partial<Device>>;
  /** A printer of the shop's own, as opposed to those in card terminals. */
  prints?: 'receipts' | 'orders';
  /** The number by which another cashpoint asks for this printer. */
  notation?: number;
  /** Somebody tears the paper off by hand before the next receipt comes. */
  hasNoCutter?: true;
  /** Who speaks with it: a terminal and the printer in it are one machine. */
  terminal?: 'ingenico' | 'topwise' | 'voicecom' | 'adyen' | 'ashburn';
  readsIdCards?: true;
  /** Cards are held to the device that the till itself runs on. */
  isTapToPay?: true;
  /** Some Android builds come without the library that it needs. */
  needsSdk?: true;
  /** The name by which the desktop host knows the reader. */
  distanceReader?: 'IRONLOGIC_Z2USB' | 'IRONLOGIC_Z2USB_ARGOS' | 'ROSSLARE_WIEGAND_32';
  /** What its `deviceFlag` switches on. */
  flagTitle?: PlainTranslationKey;
}

const onAndroid = { platforms: ['android'] } as const;
const onDesktop = { platforms: ['web'], isWithinReach: () => hostApi !== undefined } as const;

const terminal = { type: HardwareType.PaymentTerminal, hasNoCutter: true } as const;
const terminalPrinter = { type: HardwareType.Printer, hasNoCutter: true } as const;
const inDevice = { ...onAndroid, baseConfig: { port: DevicePort.SDK } } as const;
const topwise = { ...inDevice, terminal: 'topwise' } as const;
const voicecom = { ...inDevice, terminal: 'voicecom', isFixed: true } as const;
const adyen = { terminal: 'adyen' } as const;
const ashburn = { ...inDevice, terminal: 'ashburn' } as const;
const ingenico = { terminal: 'ingenico', baseConfig: { port: DevicePort.TCP, tcpport: 4445 } } as const;
const onThisDevice = { ...inDevice, needsSdk: true } as const;

const printer = {
  type: HardwareType.Printer,
  baseConfig: {
    port: DevicePort.TCP,
    ip: '',
    codePage: '',
    tcpport: 9100,
    destinationCashpoint: null,
    destinationPrinter: null,
  },
} as const;
const receiptPrinter = { ...printer, prints: 'receipts' } as const;
const orderPrinter = { ...printer, prints: 'orders' } as const;

const scanner = {
  type: HardwareType.Scanner,
  baseConfig: { port: DevicePort.KBD, customPrefix: null, customSufix: null },
} as const;
const magnetCardReader = { ...scanner, type: HardwareType.MagnetCardReader } as const;
const distanceReader = {
  ...onDesktop,
  type: HardwareType.DistanceReader,
  baseConfig: {
    port: 'COM1',
    baud: DISTANCE_READER_DEFAULT_BAUD,
    parity: DISTANCE_READER_DEFAULT_PARITY,
    data: DISTANCE_READER_DEFAULT_DATA_BITS,
    stop: DISTANCE_READER_DEFAULT_STOP_BITS,
    deviceFlag: false,
  },
} as const;

/** Every model that a till can work with. Those of one type are offered in this order. */
export const deviceModels: readonly DeviceFacts[] = [
  {
    model: models.INGENICO_CARD_PAYMENT_TERMINAL,
    ...terminal,
    ...ingenico,
    title: 'labels.hardware.ingenico',
    readsIdCards: true,
  },
  { model: models.ASHBURN_CARD_PAYMENT_TERMINAL, ...terminal, ...ashburn, title: 'labels.hardware.ashburnTerminal' },
  {
    model: models.TOPWISE_PAYMENT,
    ...terminal,
    ...topwise,
    title: 'labels.hardware.topwisePayment',
    readsIdCards: true,
  },
  {
    model: models.INGENICO_DX8000_PAYMENT,
    ...terminal,
    ...voicecom,
    title: 'labels.hardware.ingenicoDX8000',
    readsIdCards: true,
  },
  { model: models.ADYEN_PAYMENT, ...terminal, ...adyen, title: 'labels.hardware.adyen', readsIdCards: true },
  {
    model: models.ZIINA_TAP_TO_PAY,
    ...terminal,
    ...onThisDevice,
    title: 'labels.hardware.ziinaTapToPay',
    isTapToPay: true,
  },
  {
    model: models.ADYEN_TAP_TO_PAY,
    ...terminal,
    ...onThisDevice,
    title: 'labels.hardware.adyenTapToPay',
    isTapToPay: true,
  },
  {
    model: models.ADYEN_NYC1_CARD_READER,
    ...onThisDevice,
    type: HardwareType.PaymentTerminal,
    title: 'labels.hardware.adyenNyc1CardReader',
  },
  { model: models.PAYNT_PAX_LOCAL_LINK, ...terminal, title: 'labels.hardware.paynt.payntLocalLink' },

  {
    model: models.OMNIKEY_CARD_READER,
    ...onDesktop,
    type: HardwareType.IdCardReader,
    title: 'labels.hardware.omnikey',
    isFixed: true,
    baseConfig: { port: DevicePort.SDK },
  },

  { model: models.BARCODE_READER_HASHTAG, ...scanner, title: 'labels.hardware.barcodeReaderHashtag', isOutdated: true },
  { model: models.BARCODE_READER_BELL, ...scanner, title: 'labels.hardware.barcodeReaderBell', isOutdated: true },
  { model: models.BARCODE_READER_TILDE, ...scanner, title: 'labels.hardware.barcodeReaderTilde', isOutdated: true },
  { model: models.BARCODE_READER_CUSTOM, ...scanner, title: 'labels.hardware.barcodeReader' },
  {
    model: models.MAGNET_CARD_READER_KB111,
    ...magnetCardReader,
    title: 'labels.hardware.magnetCardReaderKB111',
    isFixed: true,
    baseConfig: { port: DevicePort.KBD, customPrefix: '0x10DE', customSufix: '0x10DD0D' },
  },
  { model: models.MAGNET_CARD_READER_CUSTOM, ...magnetCardReader, title: 'labels.hardware.magnetCardReaderCustom' },
  {
    model: models.IRONLOGIC_Z2USB,
    ...distanceReader,
    title: 'labels.hardware.ironLogicZ2Usb',
    distanceReader: 'IRONLOGIC_Z2USB',
    flagTitle: 'labels.hardware.distanceReaderOnlyNumbers',
  },
  {
    model: models.IRONLOGIC_Z2USB_ARGOS,
    ...distanceReader,
    title: 'labels.hardware.ironLogicZ2UsbArgos',
    distanceReader: 'IRONLOGIC_Z2USB_ARGOS',
    flagTitle: 'labels.hardware.distanceReaderUsePlainHex',
  },
  {
    model: models.ROSSLARE_WIEGAND_32,
    ...distanceReader,
    title: 'labels.hardware.rosslareWiegand32',
    distanceReader: 'ROSSLARE_WIEGAND_32',
    flagTitle: 'labels.hardware.distanceReaderReadHex',
  },

  { model: models.RECEIPT_PRINTER, ...receiptPrinter, title: 'labels.hardware.receiptPrinter', notation: 0 },
  { model: models.RECEIPT_PRINTER_2, ...receiptPrinter, title: 'labels.hardware.receiptPrinter2', notation: 11 },
  { model: models.RECEIPT_PRINTER_3, ...receiptPrinter, title: 'labels.hardware.receiptPrinter3', notation: 12 },
  {
    model: models.INGENICO_TERMINAL_PRINTER,
    ...terminalPrinter,
    ...ingenico,
    title: 'labels.hardware.ingenicoPrinter',
  },
  { model: models.TOPWISE_PRINTER, ...terminalPrinter, ...topwise, title: 'labels.hardware.topwisePrinter' },
  {
    model: models.INGENICO_DX8000_PRINTER,
    ...terminalPrinter,
    ...voicecom,
    title: 'labels.hardware.ingenicoDX8000Printer',
  },
  { model: models.ADYEN_PRINTER, ...terminalPrinter, ...adyen, title: 'labels.hardware.adyenPrinter' },
  { model: models.ASHBURN_PRINTER, ...terminalPrinter, ...ashburn, title: 'labels.hardware.ashburnPrinter' },
  { model: models.ORDER_PRINTER_1, ...orderPrinter, title: 'labels.hardware.orderPrinter1', notation: 1 },
  { model: models.ORDER_PRINTER_2, ...orderPrinter, title: 'labels.hardware.orderPrinter2', notation: 2 },
  { model: models.ORDER_PRINTER_3, ...orderPrinter, title: 'labels.hardware.orderPrinter3', notation: 3 },
  { model: models.ORDER_PRINTER_4, ...orderPrinter, title: 'labels.hardware.orderPrinter4', notation: 4 },
  { model: models.ORDER_PRINTER_5, ...orderPrinter, title: 'labels.hardware.orderPrinter5', notation: 5 },
  { model: models.ORDER_PRINTER_6, ...orderPrinter, title: 'labels.hardware.orderPrinter6', notation: 6 },
  { model: models.ORDER_PRINTER_7, ...orderPrinter, title: 'labels.hardware.orderPrinter7', notation: 7 },
  { model: models.ORDER_PRINTER_8, ...orderPrinter, title: 'labels.hardware.orderPrinter8', notation: 8 },
  { model: models.ORDER_PRINTER_9, ...orderPrinter, title: 'labels.hardware.orderPrinter9', notation: 9 },
  { model: models.ORDER_PRINTER_10, ...orderPrinter, title: 'labels.hardware.orderPrinter10', notation: 10 },

  {
    model: models.SUN_MI_S2_SCALE,
    type: HardwareType.Scale,
    title: 'labels.hardware.sunMiScale',
    isWithinReach: () => builtInScale() !== null,
    isFixed: true,
    baseConfig: { port: DevicePort.SDK },
  },
  {
    model: models.COM_SCALE,
    type: HardwareType.Scale,
    title: 'labels.hardware.comScale',
    platforms: ['web', 'android'],
    isWithinReach: () => hostApi !== undefined || usbSerial() !== null,
    baseConfig: {
      protocolVersion: COM_SCALE_DEFAULT_PROTOCOL,
      port: platformName === 'android' ? DevicePort.USB : 'COM1',
      baud: COM_SCALE_DEFAULT_BAUD,
      parity: COM_SCALE_DEFAULT_PARITY,
      data: COM_SCALE_DEFAULT_DATA_BITS,
      stop: COM_SCALE_DEFAULT_STOP_BITS,
    },
  },
  {
    model: models.CASHBOX,
    type: HardwareType.CashDrawer,
    title: 'labels.hardware.cashDrawer',
    baseConfig: { port: DevicePort.TCP },
  },
];

const byModel = new Map(deviceModels.map((facts) => [facts.model, facts]));

/** What a device is; nothing for a model that this version of the till doesn't know. */
export const deviceFacts = (model: number): DeviceFacts | undefined => byModel.get(model);
