/*
 * Draws one pressable tile with a name in the middle and, if there are open bills, their number in
 * the top right corner. It holds no state: the caller decides on count, occupancy and what a press
 * does.
 */
import { Icon } from '@/components/icons/Icon';
import { Pressable } from '@/components/press/Pressable';
import { PRESSED } from '@/components/press/pressFeedback';
import { ThemedText } from '@/components/text/ThemedText';
import { cx } from '@/components/theme/cx';
import { DeviceType, useDeviceType } from '@/components/theme/deviceType';
import { makeThemedStyles } from '@/components/theme/makeThemedStyles';

interface TableTileProps {
  label: string;
  /** How many open bills there are. */
  count?: number;
  /** Somebody sits here: it steps back behind the free ones. */
  isOccupied?: boolean;
  onPress: () => void;
}

/**
 * `count` is placed against `tile`, so the tile has to keep its relative position or the badge
 * would land elsewhere on the screen. `occupied` sets just the border and background and relies on
 * `tile` for the rest.
 */
const useStyles = makeThemedStyles(({ colors, sizing }, isMobile: boolean) => ({
  tile: {
    position: 'relative',
    display: 'flex',
    alignItems: 'center',
    justifyContent: 'center',
    border: `1px solid ${colors.selection.border}`,
    borderRadius: sizing.borderRadius.md,
    minWidth: 0,
    minHeight: isMobile ? 62 : 80,
    padding: sizing.spacing[20],
    background: colors.selection.background,
    color: colors.font.primaryMuted,
    [PRESSED]: { borderColor: colors.selection.pressedBorder, background: colors.selection.pressedBackground },
  },
  occupied: {
    borderColor: colors.border.medium,
    background: `color-mix(in srgb, ${colors.backgroundColors.grayMedium} 55%, ${colors.selection.background})`,
  },
  // Beside the name it would leave no room for what tells two tables apart.
  count: { position: 'absolute', top: 2, right: sizing.spacing[20], display: 'flex', alignItems: 'center', gap: 2 },
}));

/**
 * An occupied tile looks different but can still be pressed. A count of 0 hides the badge. The
 * test id follows the label in capitals, so "Bar 1" becomes "table-BAR 1", and a translated label
 * changes it with the language.
 */
export function TableTile({ label, count = 0, isOccupied = false, onPress }: TableTileProps) {
  const styles = useStyles(useDeviceType() === DeviceType.Mobile);
  return (
    <Pressable
      style={cx(styles.tile, isOccupied && styles.occupied)}
      onPress={onPress}
      testID={`table-${label.toUpperCase()}`}
    >
      <ThemedText size="lg" fontWeight={600} numberOfLines={1}>
        {label}
      </ThemedText>
      {count > 0 && (
        <span className={styles.count}>
          <Icon name="receipt-long" size={18} />
          <ThemedText size="sm" fontWeight={600} accent="inherit">
            {count}
          </ThemedText>
        </span>
      )}
    </Pressable>
  );
}
