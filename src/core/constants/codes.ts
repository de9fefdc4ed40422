import { ModifierType, PosType, ProductTypeId, ServiceCardUse } from './enums';

/** State that starts afresh with every page; some names belong to slices of earlier versions. */
export const PERSIST_BLACKLIST: readonly string[] = [
  'toaster',
  'i18n',
  'socketStatus',
  'session',
  'configModal',
  'transaction',
  'waiter',
  'settings',
  'dbUpdate',
  'navigation',
  'appUpdates',
  'cardReader',
];

export const LANGUAGE_CODES = { EST: 'et', ENG: 'en', RUS: 'ru', FIN: 'fi', LAV: 'lv', ARA: 'ar' } as const;

export const PROBLEMATIC_SOCKET_ACTION = 'Socket/Problem';

export const CALL_CENTRE_POS_TYPE = PosType.VX5_CALL_CENTER;
export const CREDIT_BILL = 2;
export const PRODUCT_TYPE_GIFT_CARD = ProductTypeId.GiftCard;
export const PRODUCT_TYPE_SERVICE_CARD = ProductTypeId.ServiceProduct;
export const SERVICE_CARD_BUY = ServiceCardUse.ServiceCardBuy;
export const MODIFIER_NOTE_TYPE = ModifierType.note;
export const MODIFIER_EXTRA_TYPE = ModifierType.extras;

export const GDPR_UNANSWERED = 0;
export const GDPR_AGREED = 1;
export const GDPR_REFUSED = 2;

export const ZATCA_SUCCESS_RESPONSE_CODES: readonly number[] = [200, 202];

export const TERMINAL_ERROR = {
  busy: 'terminalBusy',
  connectionClosed: 'terminalConnectionClosed',
  timeout: 'terminalTimeout',
  invalidResponse: 'terminalInvalidResponse',
  cancel: 'cancel',
} as const;

export const ZEBRA_MANUFACTURER = 'Zebra Technologies';
export const SUNMI_MANUFACTURER = 'SUNMI';
/** Their built-in printer is 384 dots wide, not 576. */
export const SUN_MI_DEVICES_WITH_58_MM_PRINTER: readonly string[] = ['v2_pro'];
export const TOPWISE_MANUFACTURERS: readonly string[] = ['topwise', 'Topwise'];

/** The API level on which tap to pay runs. */
export const ADYEN_SDK_MIN_ANDROID_VERSION = 31;

/** What the back office sends for a date or a time that isn't set. */
export const DISCOUNT_DATE_NULL_VALUE = '1900-01-01';
export const DISCOUNT_TIME_NULL_VALUE = '00:00';
export const DEFAULT_ROW_EDITABLE_DISCOUNT_VALUE = -1;
