/** The display as the device measures it; width and height follow the way the device is held. */
export interface KioskDisplayMetrics {
  widthInInches: number;
  heightInInches: number;
  /** In density-independent pixels. */
  widthInDp: number;
  heightInDp: number;
  /** How many pixels one of these takes. */
  density: number;
  xdpi: number;
  ydpi: number;
  densityDpi: number;
  /** What the device itself makes of these measurements. */
  densityIsValid: boolean;
  isTabletSized: boolean;
  widthRequiresKioskMode: boolean;
  isLandscape: boolean;
  nfcStatus: 'enabled' | 'disabled' | 'absent';
}

export type KioskVerdict = 'appliesAutomatically' | 'appliesWithSwitch' | 'neverApplies' | 'measurementsUnreliable';

interface Condition<Id extends string> {
  id: Id;
  passed: boolean;
  /** Without it tap to pay can't start at all. */
  prerequisite: boolean;
}

export type KioskCondition =
  | (Condition<'androidVersion'> & { unit: 'apiLevel'; value: number; threshold: number })
  | (Condition<'nfcAvailable'> & { unit: 'nfc'; valueToken: KioskDisplayMetrics['nfcStatus'] })
  | (Condition<'densityIsValid'> & { unit: 'density'; value: number; threshold: number })
  | (Condition<'isTabletSized' | 'widthRequiresKioskMode'> & {
      unit: 'inches' | 'dp';
      value: number;
      threshold: number;
    })
  | (Condition<'applyToAllTablets'> & { unit: 'toggle'; valueToken: 'on' | 'off' });

export interface KioskEligibility {
  conditions: readonly KioskCondition[];
  kioskModeApplies: boolean;
  /** What the display allows, whatever the switch says. */
  verdict: KioskVerdict;
  densityIsValid: boolean;
  isTabletSized: boolean;
  widthRequiresKioskMode: boolean;
  tapToPayUnreachable: boolean;
  measurementsUnreliable: boolean;
  /** The device came to other results. */
  nativeDisagreement: boolean;
  isLandscape: boolean;
  metrics: KioskDisplayMetrics;
}
