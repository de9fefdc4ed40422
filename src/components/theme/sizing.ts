/*
 * Holds the measures of the interface as one table per device class: gaps, corner radii, icon
 * sizes and the margins of a modal. All tables have the same keys, so a style names a step and
 * gets the number for the current class; step 40 is 12, 16 or 20.
 */
import { DeviceType } from './deviceType';

/** Gaps and inner margins by step; a step grows with the device class. */
const spacing = {
  mobile: { 5: 2, 10: 2, 20: 6, 25: 8, 30: 10, 40: 12, 50: 16, 60: 20, 70: 24, 80: 32, 90: 42 },
  tablet: { 5: 2, 10: 4, 20: 8, 25: 10, 30: 12, 40: 16, 50: 20, 60: 24, 70: 32, 80: 42, 90: 60 },
  desktop: { 5: 6, 10: 6, 20: 10, 25: 14, 30: 16, 40: 20, 50: 24, 60: 32, 70: 40, 80: 60, 90: 96 },
} as const;

/**
 * Taken from the mobile row. A step added there must be added to the other two, or `sizingTables`
 * no longer compiles.
 */
export type SpacingStep = keyof (typeof spacing)['mobile'];

/**
 * Bare numbers, which `makeThemedStyles` takes as pixels.
 */
export interface Sizing {
  spacing: Readonly<Record<SpacingStep, number>>;
  borderRadius: Readonly<Record<'sm' | 'md' | 'lg' | 'xl', number>>;
  iconSize: Readonly<Record<'xs' | 'sm' | 'md' | 'lg' | 'xl', number>>;
  modal: Readonly<
    Record<'paddingHorizontal' | 'paddingTop' | 'paddingBottom' | 'footerPaddingTop' | 'footerPaddingBottom', number>
  >;
}

/**
 * As a `Record` over `DeviceType`, it has to have a complete table for each class.
 */
export const sizingTables: Record<DeviceType, Sizing> = {
  [DeviceType.Mobile]: {
    spacing: spacing.mobile,
    borderRadius: { sm: 6, md: 8, lg: 12, xl: 18 },
    iconSize: { xs: 16, sm: 18, md: 22, lg: 24, xl: 28 },
    modal: {
      paddingHorizontal: 24,
      paddingTop: 16,
      paddingBottom: 24,
      footerPaddingTop: 16,
      footerPaddingBottom: 24,
    },
  },
  [DeviceType.Tablet]: {
    spacing: spacing.tablet,
    borderRadius: { sm: 8, md: 12, lg: 16, xl: 24 },
    iconSize: { xs: 16, sm: 20, md: 24, lg: 28, xl: 32 },
    modal: {
      paddingHorizontal: 32,
      paddingTop: 24,
      paddingBottom: 32,
      footerPaddingTop: 16,
      footerPaddingBottom: 24,
    },
  },
  [DeviceType.Desktop]: {
    spacing: spacing.desktop,
    borderRadius: { sm: 12, md: 14, lg: 20, xl: 32 },
    iconSize: { xs: 24, sm: 28, md: 32, lg: 36, xl: 40 },
    modal: {
      paddingHorizontal: 60,
      paddingTop: 32,
      paddingBottom: 60,
      footerPaddingTop: 32,
      footerPaddingBottom: 60,
    },
  },
};
