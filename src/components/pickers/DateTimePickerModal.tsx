/*
 * Holds a draft of the moment while the user picks, and gives it out only on confirmation.
 * Calendar and time selector both read and replace the same draft, so each keeps the part that the
 * other one set. The mode decides which of them appears, along with title, size and shortcut
 * buttons. The dialog doesn't close itself: the caller has to unmount it after onClose and
 * onSubmit alike.
 */
import type { ConfigType } from 'dayjs';
import dayjs from 'dayjs';
import { useState } from 'react';
import type { PlainTranslationKey } from '@/translations/key';
import { Button } from '../buttons/Button';
import { ConfirmModal } from '../dialogs/ConfirmModal';
import { DeviceType, useDeviceType } from '../theme/deviceType';
import { makeThemedStyles } from '../theme/makeThemedStyles';
import type { Bounds, PickerMode, Rejection } from './bounds';
import { getRejection } from './bounds';
import { CalendarMonthView } from './CalendarMonthView';
import { roundUpToInterval } from './minutes';
import { moveToDay } from './monthGrid';
import { TimeSelector } from './TimeSelector';

export interface PickerSettings extends Bounds {
  pickerMode?: PickerMode;
  title?: PlainTranslationKey;
  minuteInterval?: number;
}

export interface DateTimePickerModalProps extends PickerSettings {
  value?: ConfigType;
  /** Without a reason the user has changed their mind; with one, the moment lay beyond that bound. */
  onClose: (reason?: Rejection) => void;
  /** Gets the moment as ISO 8601 text: local time to the second with its offset. */
  onSubmit: (text: string) => void;
}

const SIZES = { time: 'small', date: 'medium', datetime: 'large' } as const;
const TITLES: Record<PickerMode, PlainTranslationKey> = {
  time: 'labels.selectTime',
  date: 'labels.selectDate',
  datetime: 'labels.selectDateAndTime',
};

const useStyles = makeThemedStyles(({ sizing }) => ({
  body: { display: 'flex', flexWrap: 'wrap', justifyContent: 'center', gap: sizing.spacing[60] },
}));

/** A dialog that picks a day, a time, or both. */
export function DateTimePickerModal({ value, onClose, onSubmit, ...settings }: DateTimePickerModalProps) {
  const { pickerMode = 'date', minuteInterval = 1, minimumDate, maximumDate, title } = settings;
  const styles = useStyles();
  // A function, so that the Now button reads the clock when it is pressed, not when the dialog was
  // drawn. With the default interval of 1, 10:07:30 stays as it is.
  const now = () => roundUpToInterval(dayjs(), minuteInterval);
  // Read once, on mounting; a value that changes later is ignored. A given value is taken as it
  // stands, and only the present moment is rounded to the interval.
  const [selected, select] = useState(() => (value ? dayjs(value) : now()));
  // Kept apart from the selection, so that browsing to another month selects nothing, and picking
  // a day leaves the shown month in place.
  const [view, setView] = useState(selected);
  const bounds = { minimumDate, maximumDate };
  const isMobile = useDeviceType() === DeviceType.Mobile;
  const hasDate = pickerMode !== 'time';
  const hasTime = pickerMode !== 'date';

  const confirm = (): void => {
    // Without a time to pick, whole days are compared. A maximum of today at 10:00 still accepts
    // today at 10:07, whose time the user could neither see nor change. This check is needed
    // although days beyond the bounds are disabled, because the starting moment or the time may
    // lie outside them.
    const rejection = getRejection(selected, bounds, hasTime ? undefined : 'day');
    // A rejected moment closes the dialog with its reason and never reaches onSubmit.
    if (rejection) onClose(rejection);
    else onSubmit(selected.format());
  };
  const goToToday = (): void => {
    // Moves the day and keeps the chosen time: 29 February 18:45 becomes today at 18:45. The view
    // has to follow by itself, or the calendar would go on showing the old month.
    select(moveToDay(selected, dayjs()));
    setView(dayjs());
  };

  return (
    <ConfirmModal
      visible
      title={title ?? TITLES[pickerMode]}
      size={SIZES[pickerMode]}
      onClose={() => onClose()}
      onSecondaryPress={() => onClose()}
      onPrimaryPress={confirm}
      customFooterComponent={
        <>
          {hasDate && <Button type="text" size="small" label="labels.today" onPress={goToToday} />}
          {hasTime && <Button type="text" size="small" label="labels.now" onPress={() => select(now())} />}
        </>
      }
    >
      <div className={styles.body}>
        {hasDate && (
          <CalendarMonthView
            {...bounds}
            selectedDate={selected}
            onSelectDate={select}
            viewDate={view}
            onViewDateChange={setView}
          />
        )}
        {hasTime && (
          <TimeSelector
            {...bounds}
            selectedDate={selected}
            onSelectTime={select}
            minuteInterval={minuteInterval}
            isBelow={hasDate && isMobile}
          />
        )}
      </div>
    </ConfirmModal>
  );
}
