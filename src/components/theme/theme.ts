import type { ColorRoles, ThemeScheme } from './colorRoles';
import { colorRoles } from './colorRoles';
import { DeviceType } from './deviceType';
import type { FontSizes } from './fonts';
import { fontTables } from './fonts';
import { palette } from './palette';
import { shadows } from './shadows';
import type { Sizing } from './sizing';
import { sizingTables } from './sizing';

export interface ThemeColors extends ColorRoles {
  primary: string;
  onPrimary: string;
  primaryContainer: string;
  secondary: string;
  onSecondary: string;
  secondaryContainer: string;
  error: string;
  background: string;
  onBackground: string;
  outline: string;
  onSurfaceDisabled: string;
}

/** All that a style may depend on. One record for each scheme and device class, always the same object. */
export interface Theme {
  scheme: ThemeScheme;
  dark: boolean;
  colors: ThemeColors;
  /** Colours that look the same in every theme; take `colors` for all the rest. */
  palette: typeof palette;
  fontSize: FontSizes;
  sizing: Sizing;
  shadows: typeof shadows;
  /** The browser keeps the page clear of notches and system bars, so there is nothing to add here. */
  safeArea: Readonly<Record<'top' | 'right' | 'bottom' | 'left', number>>;
}

const safeArea = { top: 0, right: 0, bottom: 0, left: 0 };

function themeColors(scheme: ThemeScheme): ThemeColors {
  const roles = colorRoles[scheme];
  const { primary, secondary } = roles.button;
  return {
    ...roles,
    primary: primary.background,
    onPrimary: primary.text,
    primaryContainer: roles.backgroundColors.primary,
    secondary: secondary.background,
    onSecondary: secondary.text,
    secondaryContainer: secondary.background,
    error: roles.backgroundColors.error,
    background: roles.backgroundColors.body,
    onBackground: roles.font.primary,
    outline: roles.border.medium,
    onSurfaceDisabled: roles.input.disabledValue,
  };
}

function themesOf(scheme: ThemeScheme): Record<DeviceType, Theme> {
  const colors = themeColors(scheme);
  const sized = (deviceType: DeviceType): Theme => ({
    scheme,
    dark: scheme === 'dark',
    colors,
    palette,
    fontSize: fontTables[deviceType],
    sizing: sizingTables[deviceType],
    shadows,
    safeArea,
  });
  return {
    [DeviceType.Mobile]: sized(DeviceType.Mobile),
    [DeviceType.Tablet]: sized(DeviceType.Tablet),
    [DeviceType.Desktop]: sized(DeviceType.Desktop),
  };
}

export const themes: Record<ThemeScheme, Record<DeviceType, Theme>> = {
  light: themesOf('light'),
  pink: themesOf('pink'),
  dark: themesOf('dark'),
};
