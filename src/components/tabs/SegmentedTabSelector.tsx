/*
 * Draws a row of equally wide segments that act as tabs, with the outline of the chosen one open
 * at the bottom. It holds no choice itself: the caller passes `value`, gets the pressed option
 * through `onChange`, and must pass the new value back for the row to change. The device type sets
 * the padding and the text size.
 */
import { addAlphaToColor } from '@/core/utils/colors';
import { Pressable } from '../press/Pressable';
import { ThemedText } from '../text/ThemedText';
import { cx } from '../theme/cx';
import { DeviceType, useDeviceType } from '../theme/deviceType';
import { makeThemedStyles } from '../theme/makeThemedStyles';

interface SegmentedTabSelectorProps<V> {
  /**
   * Values also serve as React keys through `String`, so their string forms must differ: 1 and '1'
   * would clash, and so would two plain objects.
   */
  value: V;
  /** Labels are ready to be shown. */
  options: readonly { value: V; label: string; testID?: string }[];
  onChange: (value: V) => void;
}

const useStyles = makeThemedStyles(({ colors, sizing }, deviceType: DeviceType) => {
  const { spacing, borderRadius } = sizing;
  const isMobile = deviceType === DeviceType.Mobile;
  // Used under each segment and all round the chosen one. There `borderBottomColor` must come
  // after `border`, which would otherwise set the bottom colour again and close the outline.
  const line = `1px solid ${colors.border.enabledStroke}`;
  return {
    row: { display: 'flex', width: '100%' },
    segment: {
      flex: '1 1 0',
      minWidth: 0,
      minHeight: 44,
      marginBottom: -1,
      padding: isMobile ? spacing[20] : `${spacing[30]}px ${spacing[40]}px`,
      border: '1px solid transparent',
      borderBottom: line,
      borderRadius: `${borderRadius.md}px ${borderRadius.md}px 0 0`,
      color: colors.tab.text,
    },
    chosen: {
      border: line,
      borderBottomColor: 'transparent',
      background: addAlphaToColor(colors.backgroundColors.body, 0.45),
      color: colors.tab.activeText,
    },
  };
});

/** A few values side by side, of which one is chosen. */
export function SegmentedTabSelector<V>({ value, options, onChange }: SegmentedTabSelectorProps<V>) {
  const deviceType = useDeviceType();
  const styles = useStyles(deviceType);
  return (
    <div role="tablist" className={styles.row}>
      {options.map((option) => {
        // Compared by identity, so an object must be the very one in `options`. When nothing
        // matches, no segment is chosen and none is disabled.
        const isChosen = option.value === value;
        return (
          <Pressable
            key={String(option.value)}
            role="tab"
            aria-selected={isChosen}
            disabled={isChosen}
            onPress={() => onChange(option.value)}
            testID={option.testID}
            style={cx(styles.segment, isChosen && styles.chosen)}
          >
            <ThemedText
              accent="inherit"
              size={deviceType === DeviceType.Mobile ? 'sm' : 'md'}
              fontWeight={600}
              textAlign="center"
              numberOfLines={1}
            >
              {option.label}
            </ThemedText>
          </Pressable>
        );
      })}
    </div>
  );
}
