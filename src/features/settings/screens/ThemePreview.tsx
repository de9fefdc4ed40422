import type { ThemeScheme } from '@/components/theme/colorRoles';
import { colorRoles } from '@/components/theme/colorRoles';

const TILES = [0, 1, 2, 3, 4, 5];

/** The till in small, in a theme's own colours. */
export function ThemePreview({ scheme, style }: { scheme: ThemeScheme; style: string }) {
  const { backgroundColors, border, button, navigation, selection } = colorRoles[scheme];
  return (
    <svg aria-hidden="true" viewBox="0 0 160 80" preserveAspectRatio="xMinYMin slice" className={style}>
      <rect width="160" height="80" fill={backgroundColors.body} />
      <rect width="18" height="80" fill={navigation.background} />
      <rect x="5" y="8" width="8" height="8" rx="2" fill={navigation.logo} />
      {TILES.map((tile) => (
        <rect
          key={tile}
          x={26 + (tile % 3) * 24}
          y={10 + Math.floor(tile / 3) * 32}
          width="20"
          height="27"
          rx="4"
          fill={selection.background}
          stroke={selection.border}
        />
      ))}
      <rect x="102" y="10" width="50" height="59" rx="5" fill={backgroundColors.lighter} stroke={border.light} />
      <path d="M109 21h24M109 30h30M109 39h18" stroke={border.medium} strokeWidth="3" strokeLinecap="round" />
      <rect x="108" y="51" width="38" height="12" rx="6" fill={button.primary.background} />
    </svg>
  );
}
