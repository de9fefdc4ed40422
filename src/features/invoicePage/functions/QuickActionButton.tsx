/*
 * Draws a pressable icon with a name of at most two lines, in one of two shapes chosen by device
 * type: a circle with the name below on a phone, a bordered box elsewhere. Payment and manager
 * buttons get a filled colour, which goes on the circle or on the whole box accordingly. The
 * caller supplies the icon as a function, because its size is decided here from the theme. Press
 * handler, disabled state and test id pass straight through to Pressable.
 */
import { memo } from 'react';
import type { PressableProps } from '@/components/press/Pressable';
import { Pressable } from '@/components/press/Pressable';
import { PRESSED } from '@/components/press/pressFeedback';
import { fittingSize } from '@/components/text/fittingSize';
import { ThemedText } from '@/components/text/ThemedText';
import { cx } from '@/components/theme/cx';
import { DeviceType, useDeviceType } from '@/components/theme/deviceType';
import { makeThemedStyles } from '@/components/theme/makeThemedStyles';
import { useAppTheme } from '@/components/theme/ThemeProvider';

interface QuickActionButtonProps extends Pick<PressableProps, 'onPress' | 'disabled' | 'testID'> {
  label: string;
  /**
   * Must keep its identity between renders, or the memo around the component has no effect.
   */
  icon: (size: number) => React.ReactNode;
  isPayment?: boolean;
  /** Whoever works here now has more rights than they usually have. */
  isManager?: boolean;
  small?: boolean;
  /** Where there is room, a name that is read from afar. */
  large?: boolean;
}

/** How wide a name can be: below a phone's circle, and in a box beside the products. */
const SLIM = 68;
/**
 * Only a measure for fitting the text: the box itself takes the full width of its parent. SLIM, in
 * contrast, is also the real width of the phone's button, so changing it alters both.
 */
const IN_BOX = 82;

const useStyles = makeThemedStyles(({ colors, sizing, palette }) => ({
  button: {
    display: 'flex',
    flexDirection: 'column',
    flexShrink: 0,
    alignItems: 'center',
    gap: 4,
    color: colors.quickAction.text,
    [PRESSED]: { opacity: 0.6 },
    '&:disabled': { opacity: 0.45 },
  },
  /** On a large screen a box; on a phone a circle with its name below. */
  box: {
    justifyContent: 'center',
    border: `1px solid ${colors.quickAction.border}`,
    borderRadius: sizing.borderRadius.sm,
    width: '100%',
    minHeight: 76,
    padding: '6px 2px',
    background: colors.quickAction.background,
    '&:focus-visible': { outlineOffset: -3 },
  },
  slim: { width: SLIM, padding: '4px 0' },
  label: { maxWidth: '100%' },
  icon: { display: 'flex', alignItems: 'center', justifyContent: 'center', color: colors.quickAction.iconFill },
  circle: {
    border: `1px solid ${colors.quickAction.border}`,
    borderRadius: '50%',
    width: 44,
    height: 44,
    background: colors.quickAction.background,
  },
  paying: { borderColor: 'transparent', background: colors.primary, color: colors.onPrimary },
  manager: { background: colors.backgroundColors.admin, color: palette.neutral900 },
  plainIcon: { color: 'inherit' },
}));

/** A function of the bill that is one press away. */
export const QuickActionButton = memo(function QuickActionButton(props: QuickActionButtonProps) {
  const { label, icon, isPayment = false, isManager = false, small = false, large = false, ...pressable } = props;
  const styles = useStyles();
  const { sizing, fontSize } = useAppTheme();
  const isMobile = useDeviceType() === DeviceType.Mobile;
  // Payment wins where both flags are set. With neither, this is false and no fill is applied.
  const filling = (isPayment && styles.paying) || (isManager && styles.manager);
  // In a filled box the icon has to inherit the box's text colour, or it would keep its usual icon
  // colour on the fill. For the icon size small wins over large, and without either it is medium.
  // A large name skips the fitting and keeps the size of its text style.
  return (
    <Pressable {...pressable} style={cx(styles.button, isMobile ? styles.slim : cx(styles.box, filling))}>
      <span
        className={cx(styles.icon, isMobile && cx(styles.circle, filling), !isMobile && filling && styles.plainIcon)}
      >
        {icon(sizing.iconSize[small ? 'sm' : large ? 'xl' : 'md'])}
      </span>
      <ThemedText
        size={large ? 'md' : 'xs'}
        fontWeight={600}
        accent="inherit"
        textAlign="center"
        lineHeight={1.15}
        numberOfLines={2}
        style={styles.label}
      >
        <span
          style={large ? undefined : { fontSize: fittingSize(label, fontSize.xs, `${isMobile ? SLIM : IN_BOX}px`) }}
        >
          {label}
        </span>
      </ThemedText>
    </Pressable>
  );
});
