import { precisionRound } from '@/core/utils/numbers';
import { ADYEN_NYC1_CARD_READER } from '@/features/devices/rules/models';
import { getCachedKioskDisplayMetrics } from '@/features/kiosk/displayMetrics';
import { describeKioskEligibility } from '@/features/kiosk/rules/kioskEligibility';
import type { PlainTranslationKey } from '@/translations/key';
import { parseAdyenSDKDeviceInfo } from './deviceInfo';

const CENTRES = ['TopCenter', 'Center', 'BottomCenter'] as const;

/** Where the mark can be that shows the guest where to hold the card; the first one is taken when the style changes. */
export const tapPositions = {
  Directional: ['TopCenter', 'BottomCenter'],
  Front: CENTRES,
} as const;

/** The same on the large screen of a kiosk. */
export const kioskPositions = {
  Directional: [
    'TopLeftFacingLeft',
    'TopLeft',
    'TopCenter',
    'TopRight',
    'TopRightFacingRight',
    'CenterLeft',
    'CenterRight',
    'BottomLeftFacingLeft',
    'BottomLeft',
    'BottomCenter',
    'BottomRight',
    'BottomRightFacingRight',
  ],
  Front: [...CENTRES, 'LeftCenter', 'RightCenter'],
} as const;

export const cardReaderPositions = ['Center', 'CenterLeft', 'CenterRight'] as const;

export type TapStyle = keyof typeof tapPositions;
type Positions = typeof tapPositions | typeof kioskPositions;
export type TapPosition = Positions[TapStyle][number];
export type CardReaderPosition = (typeof cardReaderPositions)[number];

/** How the maker's own payment screen looks on a device. */
export interface TransactionUiFormState {
  sendMerchantLogo: boolean;
  successScreenDurationSec: number;
  tapIndicatorStyle: TapStyle;
  tapIndicatorPosition: TapPosition;
  cardReaderTapIndicatorPosition: CardReaderPosition;
  kioskTapIndicatorStyle: TapStyle;
  kioskTapIndicatorPosition: TapPosition;
  kioskPinInputAlignment: 'Left' | 'Right';
  kioskApplyToAllTablets: boolean;
}

export const SUCCESS_SCREEN_DURATION_OPTIONS = [0.5, 1, 1.5, 2, 2.5, 3, 3.5, 4] as const;

const DEFAULT_TRANSACTION_UI_FORM_STATE: TransactionUiFormState = {
  sendMerchantLogo: false,
  successScreenDurationSec: 4,
  tapIndicatorStyle: 'Directional',
  tapIndicatorPosition: 'TopCenter',
  cardReaderTapIndicatorPosition: 'Center',
  kioskTapIndicatorStyle: 'Directional',
  kioskTapIndicatorPosition: 'BottomCenter',
  kioskPinInputAlignment: 'Right',
  kioskApplyToAllTablets: false,
};

/** A reader shows its own mark; all else the device does by its screen. */
export const hasReader = (deviceId: number): boolean => deviceId === ADYEN_NYC1_CARD_READER;

/** What can be set for that device; the fields of others stay as they are stored. */
const fieldsOf = (deviceId: number): readonly (keyof TransactionUiFormState)[] => [
  'sendMerchantLogo',
  'successScreenDurationSec',
  ...(hasReader(deviceId)
    ? (['cardReaderTapIndicatorPosition'] as const)
    : ([
        'tapIndicatorStyle',
        'tapIndicatorPosition',
        'kioskTapIndicatorStyle',
        'kioskTapIndicatorPosition',
        'kioskPinInputAlignment',
        'kioskApplyToAllTablets',
      ] as const)),
];

export const getTransactionUiFormState = (deviceInfo: string | undefined): TransactionUiFormState => ({
  ...DEFAULT_TRANSACTION_UI_FORM_STATE,
  ...parseAdyenSDKDeviceInfo(deviceInfo).transactionUi,
});

export const mergeTransactionUiForPlatform = (
  stored: Partial<TransactionUiFormState> | undefined,
  form: TransactionUiFormState,
  deviceId: number,
): Partial<TransactionUiFormState> => ({
  ...stored,
  ...Object.fromEntries(fieldsOf(deviceId).map((field) => [field, form[field]])),
});

const isOneOf = (positions: readonly string[], position: string): boolean => positions.includes(position);

type Rule = (form: TransactionUiFormState, companyLogo: string | null) => boolean;
type Validation = Extract<PlainTranslationKey, `labels.hardware.transactionUi.validation.${string}`>;

const everywhere: readonly [Validation, Rule][] = [
  [
    'labels.hardware.transactionUi.validation.durationOutOfRange',
    ({ successScreenDurationSec: seconds }) => seconds >= 0.5 && seconds <= 4,
  ],
  ['labels.hardware.transactionUi.validation.logoMissing', (form, logo) => !form.sendMerchantLogo || !!logo],
];
const onReaders: readonly [Validation, Rule][] = [
  [
    'labels.hardware.transactionUi.validation.invalidCardReaderTapPosition',
    (form) => isOneOf(cardReaderPositions, form.cardReaderTapIndicatorPosition),
  ],
];
const onScreens: readonly [Validation, Rule][] = [
  [
    'labels.hardware.transactionUi.validation.invalidTapPosition',
    (form) => isOneOf(tapPositions[form.tapIndicatorStyle] ?? [], form.tapIndicatorPosition),
  ],
  [
    'labels.hardware.transactionUi.validation.invalidKioskPosition',
    (form) => isOneOf(kioskPositions[form.kioskTapIndicatorStyle] ?? [], form.kioskTapIndicatorPosition),
  ],
];

/** Why it can't be saved like that; null when it can. */
export function validateTransactionUiFormState(
  form: TransactionUiFormState,
  deviceId: number,
  companyLogo: string | null,
): Validation | null {
  const rules = [...everywhere, ...(hasReader(deviceId) ? onReaders : onScreens)];
  return rules.find(([, holds]) => !holds(form, companyLogo))?.[0] ?? null;
}

/** What the maker's software is told with each payment. */
export function getAndroidTransactionUiPaymentContext(
  deviceInfo: string | undefined,
  companyLogo: string | null,
  deviceId: number,
) {
  const { successScreenDurationSec, cardReaderTapIndicatorPosition, ...form } = getTransactionUiFormState(deviceInfo);
  return {
    sendMerchantLogo: form.sendMerchantLogo,
    autoDismissDelayMs: precisionRound(successScreenDurationSec * 1000, 0),
    tapIndicatorStyle: form.tapIndicatorStyle,
    tapIndicatorPosition: form.tapIndicatorPosition,
    ...(hasReader(deviceId) ? { cardReaderTapIndicatorPosition } : {}),
    kioskTapIndicatorStyle: form.kioskTapIndicatorStyle,
    kioskTapIndicatorPosition: form.kioskTapIndicatorPosition,
    kioskPinInputAlignment: form.kioskPinInputAlignment,
    kioskApplyToAllTablets: form.kioskApplyToAllTablets,
    merchantLogoBase64: form.sendMerchantLogo ? companyLogo : null,
  };
}

/** The software decides by itself whether its large screen applies, and tells nobody: this is what it goes by. */
export function describeAndroidTransactionUiSdkParams({
  merchantLogoBase64: _,
  ...screen
}: ReturnType<typeof getAndroidTransactionUiPaymentContext>): string {
  const settings = Object.entries(screen).map(([name, value]) => `${name}=${value}`);
  const kiosk = describeKioskEligibility(getCachedKioskDisplayMetrics(), screen.kioskApplyToAllTablets);
  return [...settings, kiosk].join(', ');
}
