import { DeviceType } from './deviceType';

export const ThemeFontSize = {
  '3xs': '3xs',
  '2xs': '2xs',
  xs: 'xs',
  sm: 'sm',
  md: 'md',
  lg: 'lg',
  xl: 'xl',
  '2xl': '2xl',
  '3xl': '3xl',
} as const;
export type ThemeFontSize = keyof typeof ThemeFontSize;

export type FontSizes = Readonly<Record<ThemeFontSize, number>>;

const mobileFonts: FontSizes = {
  '3xs': 10,
  '2xs': 11,
  xs: 12,
  sm: 12,
  md: 14,
  lg: 16,
  xl: 18,
  '2xl': 20,
  '3xl': 24,
};

const tabletFonts: FontSizes = {
  '3xs': 11,
  '2xs': 12,
  xs: 13,
  sm: 14,
  md: 16,
  lg: 18,
  xl: 20,
  '2xl': 22,
  '3xl': 28,
};

/** A desktop screen is read from further away: a tablet's sizes and 15 percent. */
const bigScreenFonts = Object.fromEntries(
  Object.entries(tabletFonts).map(([name, size]) => [name, size * 1.15]),
) as unknown as FontSizes;

export const fontTables: Record<DeviceType, FontSizes> = {
  [DeviceType.Mobile]: mobileFonts,
  [DeviceType.Tablet]: tabletFonts,
  [DeviceType.Desktop]: bigScreenFonts,
};

export type FontType = 'title' | 'body';

/** Every weight and both styles are in these two; a style names its weight with `fontWeight`. */
export const fontFamilies: Record<FontType, string> = {
  title: "'Red Hat Display Variable', 'IBM Plex Sans Variable', 'IBM Plex Sans Arabic', sans-serif",
  body: "'IBM Plex Sans Variable', 'IBM Plex Sans Arabic', sans-serif",
};
