/*
 * Sets out the fields that a device starts with, one constant for each kind of hardware, and
 * gathers them into a table keyed by model number. Printers, distance readers and terminals that
 * share settings are spread in as groups, the others are named singly. The table is built once,
 * when the module loads, so the platform's part in it is fixed from then on. Where such a config
 * is merged under a stored record, as completeDevice does, null fields give way to it.
 */
import { DevicePort } from '@/core/constants/enums';
import { platformName } from '@/core/platform/platform';
import type { Device } from '../types';
import { DISTANCE_READER_DEVICE_IDS } from './distanceReaders';
import {
  ADYEN_NYC1_CARD_READER,
  ADYEN_TAP_TO_PAY,
  BARCODE_READER_CUSTOM,
  CASHBOX,
  COM_SCALE,
  INGENICO_CARD_PAYMENT_TERMINAL,
  INGENICO_DX8000_PAYMENT,
  INGENICO_TERMINAL_PRINTER,
  MAGNET_CARD_READER_CUSTOM,
  MAGNET_CARD_READER_KB111,
  PRINTER_NOTATION_MAP,
  ZIINA_TAP_TO_PAY,
} from './models';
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
} from './serialSettings';

type BaseConfig = Readonly<Partial<Device>>;

/**
 * An empty text is a value to completeDevice, while null is not: a stored ip of '' stays, but a
 * stored tcpport of null becomes 9100.
 */
export const PRINTER_BASE_CONFIG: BaseConfig = {
  port: DevicePort.TCP,
  ip: '',
  codePage: '',
  tcpport: 9100,
  destinationCashpoint: null,
  destinationPrinter: null,
};
export const INGENICO_TERMINAL_BASE_CONF: BaseConfig = { port: DevicePort.TCP, tcpport: 4445 };
/**
 * Carries its own deviceId, which has to equal the key that it stands under in the table.
 */
export const INGENICO_DX8000_BASE_CONF: BaseConfig = { deviceId: INGENICO_DX8000_PAYMENT, port: DevicePort.SDK };
export const CASH_DRAWER_BASE_CONFIG: BaseConfig = { port: DevicePort.TCP };
export const BARCODE_READER_BASE_CONFIG: BaseConfig = { customPrefix: null, customSufix: null };
export const MAGNET_CARD_READER_KB111_BASE_CONFIG: BaseConfig = { customPrefix: '0x10DE', customSufix: '0x10DD0D' };
export const MAGNET_CARD_READER_CUSTOM_BASE_CONFIG: BaseConfig = { customPrefix: null, customSufix: null };
/**
 * Android reaches the scale over USB; elsewhere it begins with the first COM port name.
 */
export const COM_SCALE_BASE_CONFIG: BaseConfig = {
  protocolVersion: COM_SCALE_DEFAULT_PROTOCOL,
  port: platformName === 'android' ? DevicePort.USB : 'COM1',
  baud: COM_SCALE_DEFAULT_BAUD,
  parity: COM_SCALE_DEFAULT_PARITY,
  data: COM_SCALE_DEFAULT_DATA_BITS,
  stop: COM_SCALE_DEFAULT_STOP_BITS,
};
export const DISTANCE_READER_BASE_CONFIG: BaseConfig = {
  port: 'COM1',
  baud: DISTANCE_READER_DEFAULT_BAUD,
  parity: DISTANCE_READER_DEFAULT_PARITY,
  data: DISTANCE_READER_DEFAULT_DATA_BITS,
  stop: DISTANCE_READER_DEFAULT_STOP_BITS,
  deviceFlag: false,
};

/**
 * Every model of a group gets the same object, not a copy, so a change to one would show in all of
 * them. Texts are taken too, because Object.keys gives the printers' numbers as text: "14" and 14
 * end up as the same key.
 */
const forEach = (models: readonly (number | string)[], config: BaseConfig): Record<number, BaseConfig> =>
  Object.fromEntries(models.map((model) => [model, config]));

/** What a new device of a model begins with; one that isn't here begins with its model alone. */
export const BASE_CONFIGS: Readonly<Record<number, BaseConfig>> = {
  ...forEach(Object.keys(PRINTER_NOTATION_MAP), PRINTER_BASE_CONFIG),
  ...forEach([INGENICO_CARD_PAYMENT_TERMINAL, INGENICO_TERMINAL_PRINTER], INGENICO_TERMINAL_BASE_CONF),
  ...forEach([ZIINA_TAP_TO_PAY, ADYEN_TAP_TO_PAY, ADYEN_NYC1_CARD_READER], { port: DevicePort.SDK }),
  ...forEach(DISTANCE_READER_DEVICE_IDS, DISTANCE_READER_BASE_CONFIG),
  [INGENICO_DX8000_PAYMENT]: INGENICO_DX8000_BASE_CONF,
  [CASHBOX]: CASH_DRAWER_BASE_CONFIG,
  [BARCODE_READER_CUSTOM]: BARCODE_READER_BASE_CONFIG,
  [MAGNET_CARD_READER_KB111]: MAGNET_CARD_READER_KB111_BASE_CONFIG,
  [MAGNET_CARD_READER_CUSTOM]: MAGNET_CARD_READER_CUSTOM_BASE_CONFIG,
  [COM_SCALE]: COM_SCALE_BASE_CONFIG,
};
