/*
 * Decides from the display measurements, the NFC state and the switch whether the kiosk layout
 * applies. The input first becomes a list of conditions, and the flags, the verdict and the
 * reachability of tap to pay are then derived from that list. The computed flags are also compared
 * with those the device sent: a difference changes the verdict, while the decision stays with the
 * computed ones.
 */
import { ADYEN_SDK_MIN_ANDROID_VERSION } from '@/core/constants/codes';
import { platformVersion } from '@/core/platform/platform';
import type { KioskCondition, KioskDisplayMetrics, KioskEligibility, KioskVerdict } from '../types';

const DENSITY_HIGHEST_ALLOWED_VALUE = 5;
/**
 * Two axes may differ by up to this factor, the factor itself included, before effectiveDpi
 * prefers the smaller one.
 */
const DPI_HIGHEST_ALLOWED_DIVERGENCE_RATIO = 1.5;
const TABLET_REQUIRED_MIN_SHORT_SIDE_IN_INCHES = 3.5;
const TABLET_REQUIRED_MIN_SHORT_SIDE_IN_DP = 500;
/**
 * Held against the width and not the longer side, so a display of 10 by 6 inches passes in
 * landscape and fails in portrait.
 */
const KIOSK_MODE_REQUIRED_MIN_WIDTH_IN_INCHES = 9;
const KIOSK_MODE_REQUIRED_MIN_WIDTH_IN_DP = 650;

/**
 * '33' gives 33; text that can't be parsed gives 0 instead of NaN, so the condition keeps a number
 * that can be shown.
 */
const apiLevel = (): number => Number.parseInt(String(platformVersion), 10) || 0;

/** Some devices report one axis wrongly; the smaller value makes the display larger, not smaller. */
export const effectiveDpi = (a: number, b: number): number =>
  a > b * DPI_HIGHEST_ALLOWED_DIVERGENCE_RATIO || b > a * DPI_HIGHEST_ALLOWED_DIVERGENCE_RATIO ? Math.min(a, b) : a;

const isDensitySound = ({ density, xdpi, ydpi, densityDpi }: KioskDisplayMetrics): boolean =>
  density > 0 && density <= DENSITY_HIGHEST_ALLOWED_VALUE && xdpi > 0 && ydpi > 0 && densityDpi > 0;

/** In inches when they can be trusted. */
function sizesOf(metrics: KioskDisplayMetrics, isSound: boolean) {
  const { widthInInches, heightInInches, widthInDp, heightInDp } = metrics;
  // Width and short side change their unit together, each with the limit for that unit, so inches
  // are never compared with a dp limit.
  return isSound
    ? {
        unit: 'inches' as const,
        width: { value: widthInInches, threshold: KIOSK_MODE_REQUIRED_MIN_WIDTH_IN_INCHES },
        shortSide: {
          value: Math.min(widthInInches, heightInInches),
          threshold: TABLET_REQUIRED_MIN_SHORT_SIDE_IN_INCHES,
        },
      }
    : {
        unit: 'dp' as const,
        width: { value: widthInDp, threshold: KIOSK_MODE_REQUIRED_MIN_WIDTH_IN_DP },
        shortSide: { value: Math.min(widthInDp, heightInDp), threshold: TABLET_REQUIRED_MIN_SHORT_SIDE_IN_DP },
      };
}

/**
 * Exactly the threshold is enough: a short side of 3.5 inches passes.
 */
const reaches = ({ value, threshold }: { value: number; threshold: number }): boolean => value >= threshold;

function conditionsOf(metrics: KioskDisplayMetrics, applyToAllTablets: boolean): readonly KioskCondition[] {
  const isSound = isDensitySound(metrics);
  const { unit, width, shortSide } = sizesOf(metrics, isSound);
  const version = { value: apiLevel(), threshold: ADYEN_SDK_MIN_ANDROID_VERSION };
  const { density, nfcStatus } = metrics;
  // Spreading version, shortSide and width puts the compared numbers into the condition itself, so
  // a text made from it shows what was really compared.
  return [
    { id: 'androidVersion', passed: reaches(version), ...version, unit: 'apiLevel', prerequisite: true },
    {
      id: 'nfcAvailable',
      passed: nfcStatus === 'enabled',
      valueToken: nfcStatus,
      unit: 'nfc',
      prerequisite: true,
    },
    {
      id: 'densityIsValid',
      passed: isSound,
      value: density,
      threshold: DENSITY_HIGHEST_ALLOWED_VALUE,
      unit: 'density',
      prerequisite: false,
    },
    { id: 'isTabletSized', passed: reaches(shortSide), ...shortSide, unit, prerequisite: false },
    { id: 'widthRequiresKioskMode', passed: reaches(width), ...width, unit, prerequisite: false },
    {
      id: 'applyToAllTablets',
      passed: applyToAllTablets,
      valueToken: applyToAllTablets ? 'on' : 'off',
      unit: 'toggle',
      prerequisite: false,
    },
  ];
}

/**
 * Whether the payment screen of tap to pay uses its large layout on this device: always on a wide display, on smaller
 * tablets when the switch is on, never on a phone.
 */
export function evaluateKioskEligibility(metrics: KioskDisplayMetrics, applyToAllTablets: boolean): KioskEligibility {
  const conditions = conditionsOf(metrics, applyToAllTablets);
  const passed = new Map(conditions.map((condition) => [condition.id, condition.passed]));
  const own = {
    densityIsValid: passed.get('densityIsValid') === true,
    isTabletSized: passed.get('isTabletSized') === true,
    widthRequiresKioskMode: passed.get('widthRequiresKioskMode') === true,
  };
  // The names in own are also fields of the metrics, which is what allows this comparison. A
  // device that reports isTabletSized as false for 8 by 5 inches disagrees with the true computed
  // here.
  const nativeDisagreement = (Object.keys(own) as (keyof typeof own)[]).some((name) => own[name] !== metrics[name]);
  const measurementsUnreliable = !own.densityIsValid || nativeDisagreement;
  const allowed: KioskVerdict = own.widthRequiresKioskMode ? 'appliesAutomatically' : 'appliesWithSwitch';
  // The short side comes before the width: 10 by 3 inches is wide enough, but still never applies.
  const verdict = own.isTabletSized ? allowed : 'neverApplies';
  // Doubtful measurements replace the verdict but not kioskModeApplies, so both can stand side by
  // side: density 0 with 1280 by 800 dp is unreliable and still applies. tapToPayUnreachable looks
  // at the prerequisites alone and leaves the verdict untouched.
  return {
    ...own,
    conditions,
    kioskModeApplies: own.isTabletSized && (applyToAllTablets || own.widthRequiresKioskMode),
    verdict: measurementsUnreliable ? 'measurementsUnreliable' : verdict,
    tapToPayUnreachable: conditions.some(({ prerequisite, passed }) => prerequisite && !passed),
    measurementsUnreliable,
    nativeDisagreement,
    isLandscape: metrics.isLandscape,
    metrics,
  };
}

/** A line for the device log; each payment writes one. */
export function describeKioskEligibility(
  metrics: KioskDisplayMetrics | null | undefined,
  applyToAllTablets: boolean,
): string {
  if (!metrics) return 'kioskEligibility=unavailable';
  const result = evaluateKioskEligibility(metrics, applyToAllTablets);
  // The inches are written as the device gave them, even when an unsound density made the flags
  // come from dp.
  return [
    `widthIn=${metrics.widthInInches.toFixed(2)}`,
    `heightIn=${metrics.heightInInches.toFixed(2)}`,
    `densityIsValid=${result.densityIsValid}`,
    `isTabletSized=${result.isTabletSized}`,
    `widthRequiresKioskMode=${result.widthRequiresKioskMode}`,
    `kioskModeApplies=${result.kioskModeApplies}`,
    `landscape=${result.isLandscape}`,
  ].join(', ');
}
