/*
 * Searches past shifts and lets the user pick one. The search hook owns the filters, the rows
 * found and the status; the filter form only hands back changed filters, and the dialog turns the
 * state into a message, a spinner or a list. Changing a filter doesn't search by itself: that
 * happens on opening, when the connection returns while the dialog is open, and on the search
 * button or the keyboard's submit. The state belongs to the modal component, so it lasts for as
 * long as that stays mounted, whether open or not.
 */
import dayjs from 'dayjs';
import { useEffect, useMemo, useState } from 'react';
import { ConfirmModal } from '@/components/dialogs/ConfirmModal';
import { DropdownSelect } from '@/components/inputs/DropdownSelect';
import { TextInput } from '@/components/inputs/TextInput';
import { SelectableListItem } from '@/components/lists/SelectableListItem';
import { DateTimePickerInput } from '@/components/pickers/DateTimePickerInput';
import { LabelledSwitch } from '@/components/rows/LabelledSwitch';
import { Spinner } from '@/components/small/Spinner';
import { TranslatedText } from '@/components/text/TranslatedText';
import { DeviceType, useDeviceType } from '@/components/theme/deviceType';
import { makeThemedStyles } from '@/components/theme/makeThemedStyles';
import { useDispatch, useSelector } from '@/core/store/hooks';
import { latest } from '@/core/utils/latest';
import { searchShifts } from '@/features/shifts/operations/pastShifts';
import type { ShiftSearchRow } from '@/features/shifts/types';
import { isHiddenAdmin } from '@/features/users/rules/hiddenAdmins';
import { selectUsers } from '@/features/users/selectors';
import { useCurrentUser } from '@/features/waiter/useCurrentUser';
import type { PlainTranslationKey } from '@/translations/key';
import { besideWords } from '@/translations/translate';
import { useTranslate } from '@/translations/useTranslate';
import { seesAllUsers } from '../rules/reportTabs';
import type { ShiftHistoryFilters } from '../rules/shiftHistory';
import {
  buildShiftSearchQuery,
  getDefaultShiftHistoryFilters,
  getShiftHistoryRowTitle,
  withPeriod,
} from '../rules/shiftHistory';
import { timeOrDash } from './ReportLayout';

/**
 * Stands in the dropdown for a user id of null, since the options there are strings. It can't
 * collide with an id as long as those are numeric.
 */
const ALL_USERS = 'all';

const useStyles = makeThemedStyles(({ sizing }, isMobile: boolean) => ({
  filters: {
    display: 'grid',
    gridTemplateColumns: isMobile ? '1fr' : '1fr 1fr',
    gap: sizing.spacing[30],
    marginBottom: sizing.spacing[50],
  },
  found: { display: 'flex', flexDirection: 'column', gap: sizing.spacing[20] },
  note: { display: 'flex', justifyContent: 'center', padding: sizing.spacing[50] },
}));

interface FiltersProps {
  filters: ShiftHistoryFilters;
  /**
   * Takes the complete new filters, not a patch, so each caller spreads the current ones first.
   */
  change: (filters: ShiftHistoryFilters) => void;
  search: () => void;
}

function Filters({ filters, change, search }: FiltersProps) {
  const styles = useStyles(useDeviceType() === DeviceType.Mobile);
  const translate = useTranslate();
  const { userRights } = useCurrentUser();
  const users = useSelector(selectUsers);
  // Hidden admins are kept out of the choices here; this doesn't filter the shifts that a search
  // finds.
  const people = users.filter((user) => !isHiddenAdmin(user));
  // Builds the picker for either end of the period. The change goes through withPeriod with the
  // whole filters, not a plain spread, so that the period's rules stay in one place. The latest
  // day on offer is today, worked out anew on each render. The const assertion keeps the label a
  // literal type, which a translation key needs.
  const day = (end: 'periodStart' | 'periodEnd') => (
    <DateTimePickerInput
      label={`labels.shifts.shiftHistory.${end}` as const}
      value={filters[end]}
      pickerProps={{ pickerMode: 'date', maximumDate: dayjs().endOf('day') }}
      onSubmit={(time) => change(withPeriod(filters, end, time))}
    />
  );
  // The shift number stays a string and loses everything but digits as it is typed: 'a12-3'
  // becomes '123'. The user dropdown appears only for those who may see all users. Picking 'all'
  // there stores null and picking '7' stores the number 7, the reverse of how the current value is
  // turned into a string.
  return (
    <div className={styles.filters}>
      {day('periodStart')}
      {day('periodEnd')}
      <TextInput
        label="labels.shifts.shiftHistory.shiftNo"
        value={filters.shiftNo}
        keyboardType="number-pad"
        returnKeyType="search"
        accept={(typed) => typed.replace(/\D/g, '')}
        onTextChange={(_name, shiftNo) => change({ ...filters, shiftNo })}
        onSubmitEditing={search}
        testID="shiftHistoryShiftNo"
      />
      {seesAllUsers(userRights) && (
        <DropdownSelect<string>
          value={String(filters.userId ?? ALL_USERS)}
          options={[
            { value: ALL_USERS, label: translate('labels.shifts.shiftHistory.allUsers') },
            ...people.map(({ vxUserId, firstName, lastName }) => ({
              value: String(vxUserId),
              label: `${firstName ?? ''} ${lastName ?? ''}`.trim(),
            })),
          ]}
          handleSelect={(value) => change({ ...filters, userId: value === ALL_USERS ? null : Number(value) })}
          textInputProps={{ label: 'labels.shifts.shiftHistory.user' }}
          testID="shiftHistoryUser"
        />
      )}
      <LabelledSwitch
        label="labels.shifts.shiftHistory.onlyPosShifts"
        value={filters.onlyPosShifts}
        onValueChange={(onlyPosShifts) => change({ ...filters, onlyPosShifts })}
      />
    </div>
  );
}

function useShiftSearch(isOpen: boolean) {
  const dispatch = useDispatch();
  const isOnline = useSelector((state) => state.offline.online);
  const { userRights, currentUser } = useCurrentUser();
  // The function itself is passed, not its result, so React asks for the defaults on mount and not
  // on each render.
  const [filters, setFilters] = useState(getDefaultShiftHistoryFilters);
  const [rows, setRows] = useState<readonly ShiftSearchRow[]>([]);
  const [status, setStatus] = useState<'done' | 'searching' | 'failed'>('done');
  // Memoised so that all searches of this component are counted by the same instance; a fresh one
  // per render couldn't tell that a newer search had begun.
  const searches = useMemo(latest, []);
  async function search(): Promise<void> {
    // Offline, neither rows nor status are touched, so an earlier result is still there when the
    // connection returns.
    if (!isOnline) return;
    // Has to be taken before the await, as it marks this search as the newest at the moment it
    // starts.
    const isLatest = searches();
    setStatus('searching');
    // The query builder gets the user's rights and own id next to the filters, because the filters
    // alone don't say whose shifts this user may see.
    const scope = { canSeeAllUsers: seesAllUsers(userRights), currentUserId: currentUser.vxUserId };
    // A rejected request becomes null, which is how failure is told from an empty result: an empty
    // array is truthy and counts as done.
    const found = await dispatch(searchShifts(buildShiftSearchQuery(filters, scope))).catch(() => null);
    // If search A is still running when B starts, A's answer is dropped even if it arrives last,
    // and so is A's failure. B then sets both rows and status.
    if (!isLatest()) return;
    // A failed search also clears the rows of the one before.
    setRows(found ?? []);
    setStatus(found ? 'done' : 'failed');
  }
  // biome-ignore lint/correctness/useExhaustiveDependencies: filters count once somebody presses the button
  useEffect(() => {
    // Opening while offline does nothing at first; the change of isOnline runs this again and then
    // searches.
    if (isOpen) void search();
  }, [isOpen, isOnline]);
  return { filters, setFilters, rows, status, search: () => void search(), isOnline };
}

interface ShiftHistoryModalProps {
  open: boolean;
  selectedShiftNo: number | undefined;
  onSelect: (row: ShiftSearchRow) => void;
  onClose: () => void;
}

/** Keeps what was searched for and found while it is closed. */
export function ShiftHistoryModal({ open, selectedShiftNo, onSelect, onClose }: ShiftHistoryModalProps) {
  const styles = useStyles(useDeviceType() === DeviceType.Mobile);
  const translate = useTranslate();
  const { filters, setFilters, rows, status, search, isOnline } = useShiftSearch(open);
  // Being offline outranks a failed search, so the message names the cause that blocks a new
  // attempt.
  const problem: PlainTranslationKey | null = !isOnline
    ? 'labels.shifts.shiftHistory.noNetwork'
    : status === 'failed'
      ? 'labels.shifts.shiftHistory.searchFailed'
      : null;
  // A problem comes first; the note about no shifts needs a finished search with no rows. While
  // searching online this is null, which makes room for the spinner.
  const note = problem ?? (status === 'done' && !rows.length ? 'labels.shifts.shiftHistory.noShiftsFound' : null);
  // Note, spinner and list exclude one another, so old rows are hidden during a new search and
  // while offline. The key carries the kind of shift because a POS shift and a user's shift may
  // share a number. A row without a closing time says that it is still open instead of showing a
  // dash.
  return (
    <ConfirmModal
      visible={open}
      size="large"
      title="labels.shifts.shiftHistory.title"
      requireNetworkConnection
      primaryButtonLabel="labels.shifts.shiftHistory.search"
      primaryDisabled={!isOnline || status === 'searching'}
      onPrimaryPress={search}
      secondaryButtonLabel="labels.button.close"
      onSecondaryPress={onClose}
      onClose={onClose}
    >
      <Filters filters={filters} change={setFilters} search={search} />
      {note && (
        <div className={styles.note}>
          <TranslatedText value={note} size="lg" accent={problem ? 'error' : 'secondary'} textAlign="center" />
        </div>
      )}
      {!note && status === 'searching' && (
        <div className={styles.note}>
          <Spinner size="large" />
        </div>
      )}
      {!note && status === 'done' && (
        <div className={styles.found}>
          {rows.map((row) => (
            <SelectableListItem
              key={`${row.isPosShift ? 'pos' : 'user'}-${row.shiftNo}`}
              title={getShiftHistoryRowTitle(row)}
              subtitle={`${besideWords(timeOrDash(row.opened))} - ${row.closed ? timeOrDash(row.closed) : translate('labels.shifts.shiftHistory.stillOpen')}`}
              selected={row.shiftNo === selectedShiftNo}
              onSelect={() => onSelect(row)}
              testID={`shiftHistoryRow-${row.shiftNo}`}
            />
          ))}
        </div>
      )}
    </ConfirmModal>
  );
}
