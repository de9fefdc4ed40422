/*
 * Shows the selected time as a heading above a column of hours and one of minutes. Everything is
 * derived from `selectedDate`; a pick in either column builds a whole new moment from it and hands
 * that to `onSelectTime`, so the caller has to pass it back. Which rows are enabled follows from
 * the bounds and the minute list that both columns share.
 */
import type { Dayjs } from 'dayjs';
import { TIME_FORMAT } from '@/core/constants/formats';
import { BAR_HEIGHT } from '../layers/Layer';
import { ThemedText } from '../text/ThemedText';
import { makeThemedStyles } from '../theme/makeThemedStyles';
import type { Bounds } from './bounds';
import { getMinutes, getShownMinute, HOURS, isHourOffered, isTimeOffered, pickHour } from './minutes';
import { TimeColumn } from './TimeColumn';

/**
 * What the component doesn't destructure by name ends up in `bounds`, so a new prop has to be
 * named there as well.
 */
interface TimeSelectorProps extends Bounds {
  /**
   * Its minute needn't be in the list: with a step of 5, 10:07 marks the row 10, and 10:58 the row
   * 0.
   */
  selectedDate: Dayjs;
  onSelectTime: (moment: Dayjs) => void;
  /**
   * Must be above zero, as it divides the hour: 15 gives 0, 15, 30 and 45.
   */
  minuteInterval?: number;
  /** A calendar stands above it. */
  isBelow?: boolean;
}

/**
 * Below a calendar, and with no bar, a window 900px high leaves 900 - 600 = 300px for a column;
 * one of 700px would leave 100px and gets the minimum of 150px.
 */
const useStyles = makeThemedStyles(({ sizing }, isBelow: boolean) => ({
  selector: { display: 'flex', flexDirection: 'column', gap: sizing.spacing[30] },
  columns: { display: 'flex', justifyContent: 'center', gap: sizing.spacing[30] },
  /** What is left of the window beside the rest of the dialog, so that only the columns themselves scroll. */
  column: { height: `clamp(150px, 100dvh - var(${BAR_HEIGHT}, 0px) - ${isBelow ? 600 : 300}px, 420px)` },
}));

/** An hour and a minute of the selected day. */
export function TimeSelector({
  selectedDate,
  onSelectTime,
  minuteInterval = 1,
  isBelow = false,
  ...bounds
}: TimeSelectorProps) {
  const styles = useStyles(isBelow);
  const minutes = getMinutes(minuteInterval);
  return (
    <div className={styles.selector}>
      <ThemedText type="title" size="2xl" fontWeight={600} textAlign="center">
        {selectedDate.format(TIME_FORMAT)}
      </ThemedText>
      <div className={styles.columns}>
        <TimeColumn
          label="labels.hours"
          values={HOURS}
          selected={selectedDate.hour()}
          isDisabled={(hour) => !isHourOffered(selectedDate, hour, minutes, bounds)}
          onSelect={(hour) => onSelectTime(pickHour(selectedDate, hour, minutes, bounds))}
          style={styles.column}
          testID="hours"
        />
        <TimeColumn
          label="labels.minutes"
          values={minutes}
          selected={getShownMinute(selectedDate.minute(), minutes)}
          isDisabled={(minute) => !isTimeOffered(selectedDate, selectedDate.hour(), minute, bounds)}
          onSelect={(minute) => onSelectTime(selectedDate.minute(minute))}
          style={styles.column}
          testID="minutes"
        />
      </div>
    </div>
  );
}
