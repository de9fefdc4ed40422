/*
 * Shows a moment as formatted text in a button-like field and mounts the picker dialog while it is
 * open. The value stays with the caller: a confirmed moment goes out through onSubmit, and the
 * field changes only when a new value comes in. Any other way of closing leaves the value alone,
 * including a rejection by the bounds, whose reason is not passed on.
 */
import type { ConfigType } from 'dayjs';
import dayjs from 'dayjs';
import { useState } from 'react';
import { DATE_FORMAT, DATE_TIME_FORMAT, TIME_FORMAT } from '@/core/constants/formats';
import { FieldButton } from '../inputs/FieldButton';
import type { LabelProps } from '../text/label';
import type { PickerMode } from './bounds';
import type { PickerSettings } from './DateTimePickerModal';
import { DateTimePickerModal } from './DateTimePickerModal';

export type DateTimePickerInputProps = LabelProps & {
  error?: boolean;
  disabled?: boolean;
  style?: string;
  testID?: string;
  value?: ConfigType;
  /** What the field shows; the picker has a mode of its own. */
  pickerMode?: PickerMode;
  /**
   * Its pickerMode is separate from the one above and is 'date' if left out, so a field for times
   * needs both set.
   */
  pickerProps?: PickerSettings;
  /**
   * The clear button also needs a value; an empty field doesn't offer it.
   */
  clearable?: boolean;
  onClear?: () => void;
  /** Gets ISO 8601 text: local time to the second with its offset. */
  onSubmit: (text: string) => void;
};

const LOOKS = {
  date: { format: DATE_FORMAT, leftIcon: 'calendar-blank-outline' },
  time: { format: TIME_FORMAT, leftIcon: 'clock-outline' },
  datetime: { format: DATE_TIME_FORMAT, leftIcon: 'calendar-clock-outline' },
} as const;

/** A field that shows a moment and opens the picker. */
export function DateTimePickerInput({
  value,
  pickerMode = 'date',
  pickerProps,
  clearable = false,
  onClear,
  onSubmit,
  ...field
}: DateTimePickerInputProps) {
  // The dialog exists only while this is true, so each opening starts afresh from the current
  // value and forgets what was browsed or picked before.
  const [isOpen, setOpen] = useState(false);
  const { format, leftIcon } = LOOKS[pickerMode];
  return (
    <>
      <FieldButton
        {...field}
        leftIcon={leftIcon}
        aria-haspopup="dialog"
        value={value ? dayjs(value).format(format) : ''}
        onPress={() => setOpen(true)}
        onClear={clearable && value ? onClear : undefined}
      />
      {isOpen && (
        <DateTimePickerModal
          {...pickerProps}
          value={value}
          onClose={() => setOpen(false)}
          onSubmit={(text) => {
            setOpen(false);
            onSubmit(text);
          }}
        />
      )}
    </>
  );
}
