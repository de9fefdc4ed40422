export const DECIMALS_TO_SHOW = 2;
export const DECIMALS_TO_ROUND = 3;
export const DEFAULT_PRICE_DECIMALS = 2;
export const DISCOUNT_DECIMALS = 4;

export const DATE_FORMAT = 'DD.MM.YYYY';
export const DATE_FORMAT_FOR_API = 'YYYY-MM-DD';
export const TIME_FORMAT = 'HH:mm';
export const DATE_TIME_FORMAT = 'DD.MM.YYYY HH:mm';
export const DATE_TIME_SHORT_FORMAT = 'MMM D, HH:mm';
/** Time stamps on records and in the log. */
export const ACTION_TIME_FORMAT = 'YYYY-MM-DDTHH:mm:ss.SSSZ';

export const MAX_FEATURE_LENGTH = 100;
export const MAX_QUANTITY_LENGTH = 10;

/** A local part of plain runs or a quoted text, then a domain name or a bracketed IPv4 address. */
export const EMAIL_REGEX =
  /^(([^<>()[\]\\,;:\s@"]+(\.[^<>()[\]\\,;:\s@"]+)*)|("[^"]+"))@((\[\d{1,3}\.\d{1,3}\.\d{1,3}\.\d{1,3}\])|(([a-zA-Z\-0-9]+\.)+[a-zA-Z]{2,}))$/;
