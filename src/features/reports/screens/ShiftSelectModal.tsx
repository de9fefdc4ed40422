/*
 * Lists the shifts it is given in a small dialog and reports the one picked. It is visible
 * whenever it is mounted, so the parent opens and closes it by rendering it or not; picking a
 * shift calls onSelect and nothing else.
 */
import dayjs from 'dayjs';
import { ConfirmModal } from '@/components/dialogs/ConfirmModal';
import { SelectableListItem } from '@/components/lists/SelectableListItem';
import { makeThemedStyles } from '@/components/theme/makeThemedStyles';
import { DATE_TIME_FORMAT, TIME_FORMAT } from '@/core/constants/formats';
import { useSelector } from '@/core/store/hooks';
import type { ShiftRecord } from '@/features/shifts/types';
import { useTranslate } from '@/translations/useTranslate';
import { userName } from '../names';

const useStyles = makeThemedStyles(({ sizing }) => ({
  list: { display: 'flex', flexDirection: 'column', gap: sizing.spacing[20] },
}));

function shortTime(time: string | null): string {
  // Not-a-number makes an invalid date out of null or an empty string, and that ends as an empty
  // text. A time of today shows without its date, any other with it, so an open shift started
  // today reads as its hour, a dash and nothing after.
  const moment = dayjs(time || Number.NaN);
  return moment.isValid() ? moment.format(moment.isSame(dayjs(), 'day') ? TIME_FORMAT : DATE_TIME_FORMAT) : '';
}

interface ShiftSelectModalProps {
  options: readonly ShiftRecord[];
  /**
   * Compared by reference, so it must be the very object from the options to be marked.
   */
  selected: ShiftRecord | undefined;
  onSelect: (shift: ShiftRecord) => void;
  onClose: () => void;
}

/** Whose shift the report is about. */
export function ShiftSelectModal({ options, selected, onSelect, onClose }: ShiftSelectModalProps) {
  const styles = useStyles();
  const translate = useTranslate();
  // Joined into one string because strings compare by value; a new array from the selector would
  // look changed on every store update and render again. Empty names keep their place: 'Anna' and
  // '' become 'Anna\n' and split back into two entries, so the index still matches the options.
  const names = useSelector((state) => options.map(({ vxUserId }) => userName(state, vxUserId)).join('\n')).split('\n');
  return (
    <ConfirmModal visible size="small" title="labels.shifts.shiftReport.shifts" onClose={onClose} alwaysShowClose>
      <div className={styles.list}>
        {options.map((shift, index) => (
          <SelectableListItem
            key={`${shift.shiftNo}-${shift.vxUserId}`}
            title={`${names[index] || translate('labels.shifts.unknownUser')} (#${shift.shiftNo})`}
            subtitle={`${shortTime(shift.opened)} - ${shortTime(shift.closed)}`}
            selected={shift === selected}
            onSelect={() => onSelect(shift)}
          />
        ))}
      </div>
    </ConfirmModal>
  );
}
