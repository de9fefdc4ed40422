/*
 * Draws one scrolling radio group of two-digit numbers, with the choice held by the caller and
 * reported through `onSelect`. The only state of its own is the row that keyboard navigation has
 * reached, which together with the selected value decides the active row. On mounting it scrolls
 * once to the selected row, and later selections don't move the list.
 */
import { Composite, CompositeItem } from '@floating-ui/react';
import { useEffect, useRef, useState } from 'react';
import type { PlainTranslationKey } from '@/translations/key';
import { useTranslate } from '@/translations/useTranslate';
import { ScrollFades, useScrollerStyles } from '../lists/ScrollFades';
import { Pressable } from '../press/Pressable';
import { PRESSED } from '../press/pressFeedback';
import { cx } from '../theme/cx';
import { makeThemedStyles } from '../theme/makeThemedStyles';

interface TimeColumnProps {
  label: PlainTranslationKey;
  /**
   * Each number is also its row's key, so none may occur twice.
   */
  values: readonly number[];
  selected: number;
  isDisabled: (value: number) => boolean;
  onSelect: (value: number) => void;
  /** Of the column. */
  style: string;
  testID: string;
}

/**
 * In pixels. The row style and the first scroll both use it, so the rows must really be this high
 * for the scroll to land right.
 */
const ROW_HEIGHT = 50;
/** How much of the rows before the selected one shows at first. */
const SHOWN_BEFORE = 80;

const useStyles = makeThemedStyles(({ colors, sizing, fontSize }) => ({
  column: { width: 70 },
  row: {
    display: 'block',
    width: '100%',
    height: ROW_HEIGHT,
    borderRadius: sizing.borderRadius.sm,
    color: colors.font.primary,
    fontSize: fontSize.md,
    fontWeight: 500,
    textAlign: 'center',
    [PRESSED]: { background: colors.selection.pressedBackground },
    '&:disabled': { opacity: 0.3 },
  },
  selected: { background: colors.primary, color: colors.onPrimary, [PRESSED]: { background: colors.primary } },
}));

const twoDigits = (value: number): string => String(value).padStart(2, '0');

/** Hours or minutes, one of them chosen. */
export function TimeColumn({ label, values, selected, isDisabled, onSelect, style, testID }: TimeColumnProps) {
  const styles = useStyles();
  const translate = useTranslate();
  const { scroller } = useScrollerStyles(false);
  const column = useRef<HTMLDivElement>(null);
  // -1 is no row: until somebody navigates, the selected row is the one to enter by.
  const [reached, setReached] = useState(-1);
  // The ref keeps the index of the first render, so the effect below needs no dependencies.
  const first = useRef(values.indexOf(selected));
  useEffect(() => {
    const frame = requestAnimationFrame(() => {
      // For row 10 this is 10 * 50 - 80 = 420, which leaves a whole row and 30px of another above
      // it. Row 1 gives -30, which the browser takes as 0.
      column.current?.scrollTo({ top: first.current * ROW_HEIGHT - SHOWN_BEFORE });
    });
    // A column that unmounts before the frame comes must not scroll any more.
    return () => cancelAnimationFrame(frame);
  }, []);
  // The `in` check turns down -1 and an index beyond the end, as when the list got shorter after
  // `reached` was set.
  const isOffered = (index: number): boolean => index in values && !isDisabled(values[index] ?? 0);
  // The reached row comes first, then the selected one, then the first that is enabled. A row that
  // the bounds have since disabled is passed over; with none enabled this is -1.
  const entry = [reached, values.indexOf(selected)].find(isOffered) ?? values.findIndex((_, index) => isOffered(index));
  return (
    <ScrollFades style={cx(styles.column, style)}>
      <Composite
        ref={column}
        orientation="vertical"
        loop={false}
        activeIndex={entry}
        onNavigate={setReached}
        role="radiogroup"
        aria-label={translate(label)}
        className={scroller}
        data-testid={testID}
      >
        {values.map((value) => (
          <CompositeItem
            key={value}
            render={
              <Pressable
                role="radio"
                aria-checked={value === selected}
                disabled={isDisabled(value)}
                onPress={() => onSelect(value)}
                style={cx(styles.row, value === selected && styles.selected)}
              >
                {twoDigits(value)}
              </Pressable>
            }
          />
        ))}
      </Composite>
    </ScrollFades>
  );
}
