/*
 * Shows one month as a grid of seven columns and reports the day that is pressed. Each render
 * works out the days from viewDate and marks them as selected, disabled, today or outside the
 * month; selection and shown month belong to the caller. The only state here is the cell the arrow
 * keys reached, from which the active cell of the Composite is derived. Key presses pass through
 * stayInColumn before the Composite sees them.
 */
import { Composite } from '@floating-ui/react';
import type { Dayjs } from 'dayjs';
import dayjs from 'dayjs';
import type { KeyboardEvent } from 'react';
import { useState } from 'react';
import { ThemedText } from '../text/ThemedText';
import { makeThemedStyles } from '../theme/makeThemedStyles';
import type { Bounds } from './bounds';
import { getRejection } from './bounds';
import { DayButton } from './DayButton';
import { MonthHeader } from './MonthHeader';
import { getMonthGrid, moveToDay } from './monthGrid';

interface CalendarMonthViewProps extends Bounds {
  selectedDate: Dayjs;
  /** Gets the picked day at the time of day that was selected before. */
  onSelectDate: (moment: Dayjs) => void;
  /** Any day of the month to show. */
  viewDate: Dayjs;
  onViewDateChange: (month: Dayjs) => void;
}

const useStyles = makeThemedStyles(({ sizing }) => ({
  month: { flex: '1 1 280px', minWidth: 280, maxWidth: 550 },
  grid: {
    display: 'grid',
    gridTemplateColumns: 'repeat(7, minmax(0, 1fr))',
    alignItems: 'center',
    rowGap: sizing.spacing[10],
  },
}));

/** A month's days. Arrow keys lead through them, one press of Tab past them. */
export function CalendarMonthView({ selectedDate, onSelectDate, ...view }: CalendarMonthViewProps) {
  const { viewDate, onViewDateChange, minimumDate, maximumDate } = view;
  const styles = useStyles();
  // Bounds are compared by whole days, so a minimum of 12:00 leaves its own day enabled although
  // part of it lies before the bound.
  const days = getMonthGrid(viewDate).map((day) => ({
    day,
    isSelected: day.isSame(selectedDate, 'day'),
    disabled: getRejection(day, { minimumDate, maximumDate }, 'day') !== null,
  }));
  // An index into the grid, not a date, so it keeps pointing at the same cell when the month
  // changes. -1 means that no cell was reached yet.
  const [reached, setReached] = useState(-1);
  // Tries the reached cell first, then the selected day, and takes the first that exists and is
  // enabled. With -1 and a selected day at index 14 the result is 14; an index of -1 finds no day
  // and is passed over.
  const entry = [reached, days.findIndex(({ isSelected }) => isSelected)].find(
    (index) => days[index]?.disabled === false,
  );
  // Otherwise the first enabled day is the way in. If all are disabled, this is -1.
  const active = entry ?? days.findIndex(({ disabled }) => !disabled);
  /** Where no week can be reached above or below, the grid would lead to the day beside. */
  const stayInColumn = (event: KeyboardEvent): void => {
    const week = event.key === 'ArrowUp' ? -7 : event.key === 'ArrowDown' ? 7 : 0;
    if (!week) return;
    // Walks week by week past disabled days. At the first enabled one it returns and leaves the
    // event to the Composite. From index 3, ArrowUp gives -4, which is not in the array, so the
    // loop ends and the event is stopped in the capture phase, before the grid can act on it.
    for (let index = active + week; index in days; index += week) if (!days[index]?.disabled) return;
    event.preventDefault();
    event.stopPropagation();
  };
  return (
    <div className={styles.month}>
      <MonthHeader viewDate={viewDate} onViewDateChange={onViewDateChange} />
      <div aria-hidden className={styles.grid}>
        {days.slice(0, 7).map(({ day }) => (
          <ThemedText key={day.day()} size="sm" accent="secondary" textAlign="center">
            {day.format('dd')}
          </ThemedText>
        ))}
      </div>
      <Composite
        cols={7}
        loop={false}
        activeIndex={active}
        onKeyDownCapture={stayInColumn}
        onNavigate={setReached}
        className={styles.grid}
      >
        {days.map(({ day, isSelected, disabled }) => (
          <DayButton
            key={day.valueOf()}
            day={day}
            isSelected={isSelected}
            isToday={day.isSame(dayjs(), 'day')}
            isOutside={!day.isSame(viewDate, 'month')}
            disabled={disabled}
            onPress={() => onSelectDate(moveToDay(selectedDate, day))}
          />
        ))}
      </Composite>
    </div>
  );
}
