/** Each cashpoint hands out numbers from blocks of its own, so that two of them never give the same one offline. */
export const INVOICE_ID_SIZE = 1_000_000;
export const INVOICE_ID_SAFE_ZONE_SIZE = 5000;
export const ROW_ID_SIZE = 1_000_000;
export const ROW_ID_SAFE_ZONE_SIZE = 10_000;
export const ROW_ID_PART_LENGTH = 6;
export const PAYMENT_ID_SIZE = 1_000_000;
export const PAYMENT_ID_SAFE_ZONE_SIZE = 10_000;
export const PAYMENT_ID_PART_LENGTH = 6;

/** The largest client id that the back office's rows can hold. */
export const INT16_MAX_VALUE = 32_767;
