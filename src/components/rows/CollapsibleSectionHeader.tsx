/*
 * Draws the header of a group of orders as one wide button with title, count and arrow. It neither
 * keeps the state nor draws the orders: a press calls `onToggle`, and the caller answers with a
 * new `isExpanded` and shows or hides the group itself.
 */
import { Icon } from '../icons/Icon';
import { Pressable } from '../press/Pressable';
import { PRESSED } from '../press/pressFeedback';
import { ThemedText } from '../text/ThemedText';
import { makeThemedStyles } from '../theme/makeThemedStyles';
import { useAppTheme } from '../theme/ThemeProvider';

interface CollapsibleSectionHeaderProps {
  /** Ready to be shown. */
  title: string;
  /**
   * Stands in brackets after the title: "New" with 3 orders reads "New (3)". Zero is shown too.
   */
  orderCount: number;
  isExpanded: boolean;
  onToggle: () => void;
  /** The first group has nothing above it to stand clear of. */
  index: number;
}

const useStyles = makeThemedStyles(({ colors, sizing }, isFirst: boolean) => ({
  header: {
    display: 'flex',
    alignItems: 'center',
    justifyContent: 'space-between',
    gap: sizing.spacing[20],
    borderRadius: sizing.borderRadius.sm,
    width: '100%',
    minHeight: 40,
    marginTop: isFirst ? 0 : sizing.spacing[40],
    paddingInline: sizing.spacing[20],
    [PRESSED]: { background: colors.selection.pressedBackground },
  },
}));

export function CollapsibleSectionHeader({
  title,
  orderCount,
  isExpanded,
  onToggle,
  index,
}: CollapsibleSectionHeaderProps) {
  // Nothing but index 0 makes a difference here: it drops the margin above, and every other index
  // gets the same one.
  const styles = useStyles(index === 0);
  const { colors } = useAppTheme();
  return (
    <Pressable aria-expanded={isExpanded} style={styles.header} onPress={onToggle}>
      <ThemedText size="sm" fontWeight={600}>
        {`${title} (${orderCount})`}
      </ThemedText>
      <Icon name={isExpanded ? 'chevron-down' : 'chevron-up'} color={colors.font.link} />
    </Pressable>
  );
}
