/*
 * Shows the viewed month and year as two menus between a back and a forward arrow. Each control
 * derives a new date from viewDate and hands it to onViewDateChange; the caller owns the date, and
 * only the menus' open state lives here. The bounds of the picker are not looked at, so months
 * without any allowed day can be reached.
 */
import type { Dayjs } from 'dayjs';
import dayjs from 'dayjs';
import { useState } from 'react';
import { Button } from '../buttons/Button';
import { RoundIconButton } from '../buttons/RoundIconButton';
import { DropdownMenu } from '../menus/DropdownMenu';
import type { MenuOption } from '../menus/MenuItem';
import { makeThemedStyles } from '../theme/makeThemedStyles';

interface MonthHeaderProps {
  viewDate: Dayjs;
  onViewDateChange: (month: Dayjs) => void;
}

/**
 * Counts back from this year, which is included: in 2024 the menu runs from 2024 down to 1925.
 * Later years are reached with the forward arrow only.
 */
const YEARS_OFFERED = 100;

const useStyles = makeThemedStyles({
  header: { display: 'flex', alignItems: 'center', justifyContent: 'space-between' },
  names: { display: 'flex', flexWrap: 'wrap', justifyContent: 'center' },
});

const monthName = (month: Dayjs): string => month.format('MMMM');

interface PickProps {
  options: MenuOption<number>[];
  value: number;
  width?: number;
  onPick: (value: number) => void;
}

function Pick({ options, value, width, onPick }: PickProps) {
  const [isOpen, setOpen] = useState(false);
  // The arrows can lead to a year that the list lacks, such as next year; the button then shows
  // the bare number.
  const chosen = options.find((option) => option.value === value)?.label ?? String(value);
  return (
    <DropdownMenu
      visible={isOpen}
      onDismiss={() => setOpen(false)}
      anchor={
        <Button
          type="text"
          size="medium"
          translateLabel={false}
          label={chosen}
          aria-haspopup="menu"
          aria-expanded={isOpen}
          onPress={() => setOpen(true)}
        />
      }
      options={options}
      value={value}
      width={width}
      handleSelect={(picked) => {
        // The menu is controlled from here, so it has to be closed by hand after a choice.
        setOpen(false);
        onPick(picked);
      }}
    />
  );
}

/** The month that the calendar shows, and the ways to another one. The day stays where the new month has it. */
export function MonthHeader({ viewDate, onViewDateChange }: MonthHeaderProps) {
  const styles = useStyles();
  const thisYear = dayjs().year();
  const months = Array.from({ length: 12 }, (_, value) => ({
    value,
    label: monthName(viewDate.startOf('year').month(value)),
  }));
  const years = Array.from({ length: YEARS_OFFERED }, (_, back) => ({
    value: thisYear - back,
    label: String(thisYear - back),
  }));
  // The button's label names the month it leads to, such as 'March 2024' when February is shown,
  // and not the direction.
  const step = (icon: 'chevron-left' | 'chevron-right', months: number) => {
    // Rolls over the year's end and shortens the day where needed: 31 January 2024 plus one month
    // is 29 February. The next step then gives 29 March, as the 31st is not remembered.
    const other = viewDate.add(months, 'month');
    return (
      <RoundIconButton
        icon={icon}
        type="flat"
        translateLabel={false}
        label={other.format('MMMM YYYY')}
        onPress={() => onViewDateChange(other)}
      />
    );
  };
  return (
    <div className={styles.header}>
      {step('chevron-left', -1)}
      <div className={styles.names}>
        <Pick options={months} value={viewDate.month()} onPick={(month) => onViewDateChange(viewDate.month(month))} />
        <Pick
          options={years}
          value={viewDate.year()}
          width={140}
          onPick={(year) => onViewDateChange(viewDate.year(year))}
        />
      </div>
      {step('chevron-right', 1)}
    </div>
  );
}
