/*
 * Shows DateTimePickerInput in a column of variants: date, time and both together, bounded, in
 * error and disabled. The first field is controlled by the `birthday` state, which a pick
 * overwrites and the clear button empties. The variants that submit to the empty handler keep what
 * they are given.
 */
import dayjs from 'dayjs';
import { useState } from 'react';
import { Specimens } from '../gallery/Specimens';
import { DateTimePickerInput } from './DateTimePickerInput';

/**
 * Drops the picked value, for fields whose state isn't kept here.
 */
const submit = () => {};
/**
 * Read once as the module loads, so the bounds built on it don't move between renders.
 */
const opened = dayjs();

export default function PickersGallery() {
  const [birthday, setBirthday] = useState('2024-02-29T10:07:00');
  return (
    <Specimens name="A day, a day up to today, a time, both, wrong, disabled" inColumn>
      <DateTimePickerInput
        translateLabel={false}
        label="Birthday"
        value={birthday}
        clearable
        onClear={() => setBirthday('')}
        onSubmit={setBirthday}
      />
      <DateTimePickerInput
        translateLabel={false}
        label="Since"
        pickerProps={{ maximumDate: opened }}
        onSubmit={setBirthday}
      />
      <DateTimePickerInput
        translateLabel={false}
        label="At"
        pickerMode="time"
        pickerProps={{ pickerMode: 'time', minuteInterval: 15, minimumDate: opened }}
        onSubmit={submit}
      />
      <DateTimePickerInput
        translateLabel={false}
        label="Back at"
        pickerMode="datetime"
        value="2024-02-29T10:07:00"
        pickerProps={{ pickerMode: 'datetime', minuteInterval: 5 }}
        onSubmit={submit}
      />
      <DateTimePickerInput translateLabel={false} label="Wrong" error onSubmit={submit} />
      <DateTimePickerInput translateLabel={false} label="Disabled" value={opened} disabled onSubmit={submit} />
    </Specimens>
  );
}
