import { useAppTheme } from '../theme/ThemeProvider';
import type { Theme } from '../theme/theme';
import type { ArtProps } from './Art';
import { Art } from './Art';

const TILE = { width: 50, height: 37, gap: 7 };
/** What a dish looks like from afar; the chosen one stands out. */
const TILES = [
  'orange300',
  'vornBlue400',
  'greenCyan400',
  'pink300',
  'vornBlue300',
  'orange300',
  'greenCyan400',
  'pink300',
  'vornBlue400',
] as const;
const BILL_LINES = [46, 34, 52, 28];

function Products({ palette, colors }: Theme) {
  const { width, height, gap } = TILE;
  return (
    <g transform="translate(84 110)">
      {TILES.map((color, index) => (
        <g
          // biome-ignore lint/suspicious/noArrayIndexKey: a tile is its place
          key={index}
          transform={`translate(${(index % 3) * (width + gap)} ${Math.floor(index / 3) * (height + gap)})`}
        >
          <rect width={width} height={height} rx="6" fill={colors.selection.background} stroke={colors.border.blue} />
          <circle cx="13" cy="13" r="6" fill={palette[color]} />
          <rect x="7" y="25" width={index % 2 ? 24 : 34} height="4" rx="2" fill={colors.border.medium} />
        </g>
      ))}
    </g>
  );
}

function Bill({ colors }: Theme) {
  return (
    <g transform="translate(262 88)">
      <rect width="92" height="149" rx="8" fill={colors.selection.background} stroke={colors.border.blue} />
      <rect x="10" y="12" width="40" height="6" rx="3" fill={colors.font.primaryMuted} />
      {BILL_LINES.map((width, line) => (
        <g key={width} transform={`translate(10 ${32 + line * 15})`}>
          <rect width={width} height="4" rx="2" fill={colors.border.medium} />
          <rect x="60" width="12" height="4" rx="2" fill={colors.border.medium} />
        </g>
      ))}
      <path d="M10 98h72" stroke={colors.border.medium} strokeDasharray="3 3" />
      <rect x="8" y="110" width="76" height="28" rx="14" fill={colors.primary} />
      <path d="m38 124 6 6 11-12" fill="none" stroke={colors.onPrimary} strokeWidth="3" strokeLinecap="round" />
    </g>
  );
}

function Screen(theme: Theme) {
  const { colors, dark, palette } = theme;
  return (
    <>
      <rect x="24" y="62" width="352" height="200" rx="20" fill={dark ? palette.neutral900 : palette.vornBlue950} />
      <rect x="34" y="72" width="332" height="180" rx="11" fill={colors.backgroundColors.body} />
      <path d="M45 72h29v180H45a11 11 0 0 1-11-11V83a11 11 0 0 1 11-11z" fill={colors.navigation.background} />
      <path
        transform="translate(45 83) scale(.18)"
        fill={colors.navigation.logo}
        d="M4 12h25l21 47 21-47h25L61 90H39z"
      />
      {[122, 146, 170].map((y) => (
        <rect key={y} x="47" y={y} width="14" height="14" rx="4" fill={colors.navigation.logo} opacity="0.45" />
      ))}
      <rect x="84" y="88" width="84" height="12" rx="6" fill={colors.border.light} />
    </>
  );
}

/** A till at work, as its new owner will have it. */
export function TabletPicture(props: ArtProps) {
  const theme = useAppTheme();
  const { dark, palette } = theme;
  return (
    <Art viewBox="0 40 400 312" {...props}>
      <ellipse cx="200" cy="336" rx="150" ry="12" fill={palette.neutral900} opacity={dark ? 0.5 : 0.1} />
      <path d="M168 258h64l10 62h-84z" fill={dark ? palette.neutral600 : palette.neutral200} />
      <rect x="118" y="318" width="164" height="16" rx="8" fill={dark ? palette.neutral500 : palette.neutral100} />
      <Screen {...theme} />
      <Products {...theme} />
      <Bill {...theme} />
    </Art>
  );
}
