/*
 * Draws one day of the calendar grid as a round button. CompositeItem merges its focus handling
 * into the Pressable given as render, so the grid's arrow keys can reach the day. The label read
 * aloud is the full date, because a bare number can occur twice in a grid that also shows days of
 * the neighbouring months.
 */
import { CompositeItem } from '@floating-ui/react';
import type { Dayjs } from 'dayjs';
import { Pressable } from '../press/Pressable';
import { PRESSED } from '../press/pressFeedback';
import { cx } from '../theme/cx';
import { makeThemedStyles } from '../theme/makeThemedStyles';

interface DayButtonProps {
  day: Dayjs;
  isSelected: boolean;
  isToday: boolean;
  /** The last days of the month before and the first ones of the next fill the grid. */
  isOutside: boolean;
  disabled: boolean;
  onPress: () => void;
}

/**
 * The width limit and the aspect ratio keep the button round in narrow columns. The transparent
 * border holds the room for today's ring, so no day changes its size. The selected style repeats
 * the pressed rule to keep its own background while it is pressed.
 */
const useStyles = makeThemedStyles(({ colors, fontSize }) => ({
  day: {
    justifySelf: 'center',
    width: 'min(50px, 100%)',
    aspectRatio: '1',
    border: '2px solid transparent',
    borderRadius: '50%',
    color: colors.font.primary,
    fontSize: fontSize.md,
    fontWeight: 500,
    textAlign: 'center',
    [PRESSED]: { background: colors.selection.pressedBackground },
    '&:disabled': { opacity: 0.3 },
  },
  outside: { color: colors.font.secondary },
  today: { borderColor: colors.general.active },
  selected: {
    borderColor: colors.primary,
    background: colors.primary,
    color: colors.onPrimary,
    [PRESSED]: { background: colors.primary },
  },
}));

export function DayButton({ day, isSelected, isToday, isOutside, disabled, onPress }: DayButtonProps) {
  const styles = useStyles();
  return (
    <CompositeItem
      render={
        <Pressable
          aria-label={day.format('D MMMM YYYY')}
          aria-pressed={isSelected}
          aria-current={isToday ? 'date' : undefined}
          disabled={disabled}
          onPress={onPress}
          style={cx(styles.day, isOutside && styles.outside, isToday && styles.today, isSelected && styles.selected)}
        >
          {day.date()}
        </Pressable>
      }
    />
  );
}
