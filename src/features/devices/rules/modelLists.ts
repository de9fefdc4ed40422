import { platformName } from '@/core/platform/platform';
import {
  ADYEN_NYC1_CARD_READER,
  ADYEN_PAYMENT,
  ADYEN_PRINTER,
  ADYEN_TAP_TO_PAY,
  ASHBURN_CARD_PAYMENT_TERMINAL,
  ASHBURN_PRINTER,
  BARCODE_READER_BELL,
  BARCODE_READER_CUSTOM,
  BARCODE_READER_HASHTAG,
  BARCODE_READER_TILDE,
  CASHBOX,
  COM_SCALE,
  INGENICO_CARD_PAYMENT_TERMINAL,
  INGENICO_DX8000_PAYMENT,
  INGENICO_DX8000_PRINTER,
  INGENICO_TERMINAL_PRINTER,
  IRONLOGIC_Z2USB,
  IRONLOGIC_Z2USB_ARGOS,
  MAGNET_CARD_READER_CUSTOM,
  MAGNET_CARD_READER_KB111,
  OMNIKEY_CARD_READER,
  ORDER_PRINTERS,
  PAYNT_PAX_LOCAL_LINK,
  RECEIPT_PRINTER,
  RECEIPT_PRINTER_2,
  RECEIPT_PRINTER_3,
  ROSSLARE_WIEGAND_32,
  SUN_MI_S2_SCALE,
  TOPWISE_PAYMENT,
  TOPWISE_PRINTER,
  ZIINA_TAP_TO_PAY,
} from './models';

type Models = readonly number[];

/** Which models belong together, and which of them a till of that platform can use. */
export function modelLists(platform: typeof platformName) {
  const onAndroid = (...models: number[]): Models => (platform === 'android' ? models : []);
  const onDesktop = (...models: number[]): Models => (platform === 'web' ? models : []);

  const scanners: Models = [BARCODE_READER_HASHTAG, BARCODE_READER_BELL, BARCODE_READER_TILDE, BARCODE_READER_CUSTOM];
  const magnetCardReaders: Models = [MAGNET_CARD_READER_KB111, MAGNET_CARD_READER_CUSTOM];
  const distanceReaders = onDesktop(IRONLOGIC_Z2USB, IRONLOGIC_Z2USB_ARGOS, ROSSLARE_WIEGAND_32);
  const cardTerminalPrinters: Models = [
    INGENICO_TERMINAL_PRINTER,
    ...onAndroid(TOPWISE_PRINTER, INGENICO_DX8000_PRINTER),
    ADYEN_PRINTER,
    ...onAndroid(ASHBURN_PRINTER),
  ];
  const receiptPrinters: Models = [RECEIPT_PRINTER, RECEIPT_PRINTER_2, RECEIPT_PRINTER_3, ...cardTerminalPrinters];
  const printers: Models = [...receiptPrinters, ...ORDER_PRINTERS];
  const scales: Models = [SUN_MI_S2_SCALE, ...onDesktop(COM_SCALE), ...onAndroid(COM_SCALE)];
  const cashDrawers: Models = [CASHBOX];
  const paymentTerminals: Models = [
    INGENICO_CARD_PAYMENT_TERMINAL,
    ...onAndroid(ASHBURN_CARD_PAYMENT_TERMINAL, TOPWISE_PAYMENT, INGENICO_DX8000_PAYMENT),
    ADYEN_PAYMENT,
    ...onAndroid(ZIINA_TAP_TO_PAY, ADYEN_TAP_TO_PAY, ADYEN_NYC1_CARD_READER),
    PAYNT_PAX_LOCAL_LINK,
  ];
  const dedicatedIdCardReaders = onDesktop(OMNIKEY_CARD_READER);

  return {
    SCANNERS: scanners,
    MAGNET_CARD_READERS: magnetCardReaders,
    DISTANCE_READERS: distanceReaders,
    /** Built into a card terminal, or driven by one. */
    CARD_TERMINAL_PRINTERS: cardTerminalPrinters,
    PRINTERS: printers,
    RECEIPT_PRINTERS: receiptPrinters,
    SCALES: scales,
    CASH_DRAWERS: cashDrawers,
    PAYMENT_TERMINALS: paymentTerminals,
    /** Payment terminals that read identity cards as well. */
    ID_CARD_READERS: [
      INGENICO_CARD_PAYMENT_TERMINAL,
      ...onAndroid(TOPWISE_PAYMENT, INGENICO_DX8000_PAYMENT),
      ADYEN_PAYMENT,
    ] as Models,
    DEDICATED_ID_CARD_READERS: dedicatedIdCardReaders,
    /** All that this till can use. */
    SUPPORTED_DEVICES: [
      ...paymentTerminals,
      ...dedicatedIdCardReaders,
      BARCODE_READER_CUSTOM,
      ...magnetCardReaders,
      ...distanceReaders,
      ...printers,
      ...scales,
      ...cashDrawers,
    ] as Models,
  };
}

export const {
  SCANNERS,
  MAGNET_CARD_READERS,
  DISTANCE_READERS,
  CARD_TERMINAL_PRINTERS,
  PRINTERS,
  RECEIPT_PRINTERS,
  SCALES,
  CASH_DRAWERS,
  PAYMENT_TERMINALS,
  ID_CARD_READERS,
  DEDICATED_ID_CARD_READERS,
  SUPPORTED_DEVICES,
} = modelLists(platformName);

/** Shown in the settings, but not for the user to change. */
export const UNEDITABLE_DEVICES: Models = [INGENICO_DX8000_PAYMENT, INGENICO_DX8000_PRINTER];

/** Somebody tears the paper off by hand before the next receipt comes. */
export const PRINTERS_WITHOUT_CUT: Models = [
  INGENICO_CARD_PAYMENT_TERMINAL,
  INGENICO_TERMINAL_PRINTER,
  TOPWISE_PAYMENT,
  TOPWISE_PRINTER,
  INGENICO_DX8000_PAYMENT,
  INGENICO_DX8000_PRINTER,
  ADYEN_PAYMENT,
  ADYEN_PRINTER,
  PAYNT_PAX_LOCAL_LINK,
  ZIINA_TAP_TO_PAY,
  ADYEN_TAP_TO_PAY,
  ASHBURN_CARD_PAYMENT_TERMINAL,
  ASHBURN_PRINTER,
];
