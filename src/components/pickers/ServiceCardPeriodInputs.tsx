/*
 * Puts two date inputs next to each other and reports both through one callback, which gets the
 * name of the changed end along with the date. It holds no dates itself: a pick shows only once
 * the parent passes the new value back in.
 */
import { cx } from '../theme/cx';
import { makeThemedStyles } from '../theme/makeThemedStyles';
import type { DateTimePickerInputProps } from './DateTimePickerInput';
import { DateTimePickerInput } from './DateTimePickerInput';

/**
 * Without `value` and `onSubmit`, since both are set from the period's own props.
 */
type InputSettings = Partial<Omit<DateTimePickerInputProps, 'value' | 'onSubmit'>>;

interface ServiceCardPeriodInputsProps {
  startDate: DateTimePickerInputProps['value'];
  endDate: DateTimePickerInputProps['value'];
  onDateChange: (end: 'startDate' | 'endDate', date: string) => void;
  containerStyle?: string;
  /**
   * Spread after the label and the test ID, so it may replace those, but before the value and the
   * handler, which therefore win.
   */
  startInputProps?: InputSettings;
  endInputProps?: InputSettings;
}

/**
 * Each input starts from 160px and grows; where two of them and the gap don't fit, the second
 * wraps below.
 */
const useStyles = makeThemedStyles(({ sizing }) => ({
  period: { display: 'flex', flexWrap: 'wrap', gap: sizing.spacing[30], '& > *': { flex: '1 1 160px' } },
}));

/** The first and the last day of a period, side by side. */
export function ServiceCardPeriodInputs({
  startDate,
  endDate,
  onDateChange,
  containerStyle,
  startInputProps,
  endInputProps,
}: ServiceCardPeriodInputsProps) {
  const styles = useStyles();
  return (
    <div className={cx(styles.period, containerStyle)}>
      <DateTimePickerInput
        label="labels.serviceCards.periodStart"
        testID="periodStart"
        {...(startInputProps as object)}
        value={startDate}
        onSubmit={(date) => onDateChange('startDate', date)}
      />
      <DateTimePickerInput
        label="labels.serviceCards.periodEnd"
        testID="periodEnd"
        {...(endInputProps as object)}
        value={endDate}
        onSubmit={(date) => onDateChange('endDate', date)}
      />
    </div>
  );
}
