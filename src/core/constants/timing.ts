export const ALIVE_REQUEST_TIMEOUT = 5000;
/** Seconds, as the card terminals take them. */
export const TERMINAL_TIMEOUT = 90;
export const TERMINAL_SHORT_TIMEOUT = 4;
/** Seconds between uploads, and records in one upload. */
export const LOGGING_FREQUENCY = 20;
export const DEVICE_LOGGING_FREQUENCY = 30;
export const LOG_REQUEST_TIMEOUT = 120;
export const LOG_UPLOAD_CHUNK_SIZE = 500;
export const DAYS_TO_HOLD_LOGS = 30;
export const SEARCH_DEBOUNCE_MS = 250;
