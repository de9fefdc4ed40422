/** The models that a till can work with, by the numbers that the back office knows. */
export const BARCODE_READER_HASHTAG = 1;
export const BARCODE_READER_BELL = 2;
export const BARCODE_READER_TILDE = 3;
export const CASHBOX = 4;
export const RECEIPT_PRINTER = 14;
export const COM_SCALE = 15;
export const ORDER_PRINTER_1 = 20;
export const ORDER_PRINTER_2 = 21;
export const ORDER_PRINTER_3 = 22;
export const MAGNET_CARD_READER_KB111 = 25;
export const INGENICO_CARD_PAYMENT_TERMINAL = 27;
export const INGENICO_TERMINAL_PRINTER = 31;
export const OMNIKEY_CARD_READER = 32;
export const MAGNET_CARD_READER_CUSTOM = 34;
export const BARCODE_READER_CUSTOM = 35;
export const IRONLOGIC_Z2USB = 47;
export const IRONLOGIC_Z2USB_ARGOS = 50;
export const ROSSLARE_WIEGAND_32 = 54;
export const ASHBURN_CARD_PAYMENT_TERMINAL = 55;
export const SUN_MI_S2_SCALE = 56;
export const ORDER_PRINTER_4 = 58;
export const ORDER_PRINTER_5 = 59;
export const ORDER_PRINTER_6 = 60;
export const ORDER_PRINTER_7 = 61;
export const ORDER_PRINTER_8 = 62;
export const ORDER_PRINTER_9 = 63;
export const ORDER_PRINTER_10 = 64;
export const INGENICO_DX8000_PAYMENT = 65;
export const INGENICO_DX8000_PRINTER = 66;
export const TOPWISE_PAYMENT = 67;
export const TOPWISE_PRINTER = 68;
export const ADYEN_PAYMENT = 71;
export const ADYEN_PRINTER = 72;
export const PAYNT_PAX_LOCAL_LINK = 73;
export const ASHBURN_PRINTER = 74;
export const RECEIPT_PRINTER_2 = 79;
export const RECEIPT_PRINTER_3 = 80;
export const ZIINA_TAP_TO_PAY = 81;
export const ADYEN_TAP_TO_PAY = 82;
export const ADYEN_NYC1_CARD_READER = 83;

/** In the order of their names on the kitchen's tickets. */
export const ORDER_PRINTERS: readonly number[] = [
  ORDER_PRINTER_1,
  ORDER_PRINTER_2,
  ORDER_PRINTER_3,
  ORDER_PRINTER_4,
  ORDER_PRINTER_5,
  ORDER_PRINTER_6,
  ORDER_PRINTER_7,
  ORDER_PRINTER_8,
  ORDER_PRINTER_9,
  ORDER_PRINTER_10,
];

/** The number by which another cashpoint asks for a printer of this one. */
export const PRINTER_NOTATION_MAP: Readonly<Record<number, number>> = {
  [RECEIPT_PRINTER]: 0,
  ...Object.fromEntries(ORDER_PRINTERS.map((model, at) => [model, at + 1])),
  [RECEIPT_PRINTER_2]: 11,
  [RECEIPT_PRINTER_3]: 12,
};

/** The printer's model by that number. */
export const PRINTER_NOTATION_MAP_REVERSE: Readonly<Record<number, number>> = Object.fromEntries(
  Object.entries(PRINTER_NOTATION_MAP).map(([model, notation]) => [notation, Number(model)]),
);
