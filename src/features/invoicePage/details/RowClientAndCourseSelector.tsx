/*
 * Lets the waiter change the guest and the course of a row from two menus. Each choice is
 * dispatched at once as a change to the row, with nothing to confirm. The labels come from the row
 * itself, so they follow once the store has changed.
 */
import { makeThemedStyles } from '@/components/theme/makeThemedStyles';
import { useDispatch, useSelector } from '@/core/store/hooks';
import { changeRow } from '@/features/billing/ordering/operations/changeRow';
import type { InvoiceRow } from '@/features/invoice/types';
import { useTranslate } from '@/translations/useTranslate';
import { selectHasGuestNumbers } from '../guests/selectors';
import { guestsUpTo, useGuestsInUse } from '../guests/useGuests';
import { useInvoicePageContext } from '../pageContext';
import { guestOf } from '../rows/rules/rowEntries';
import { RowMenu } from './RowMenu';

const useStyles = makeThemedStyles(({ sizing }) => ({
  menus: { display: 'flex', flexWrap: 'wrap', gap: sizing.spacing[20] },
}));

function GuestMenu({ row }: { row: InvoiceRow }) {
  const translate = useTranslate();
  const dispatch = useDispatch();
  const setSelectedClient = useInvoicePageContext((page) => page.setSelectedClient);
  const inUse = useGuestsInUse();
  // The new guest gets the number after the last one in use: with guests 1, 2 and 4 it is 5, and
  // with none in use it is 1. This relies on the list ending with its highest number.
  const newGuest = { label: translate('labels.newClient'), value: (inUse.at(-1) ?? 0) + 1, icon: 'add' } as const;
  const guest = guestOf(row);
  // The row's own guest is passed along with those in use, so that the menu's current value is
  // taken into account too.
  const guests = guestsUpTo(...inUse, guest).map((value) => ({ label: String(value), value }));
  return (
    <RowMenu
      icon="person"
      label={translate('labels.numbered.guest', { number: guest })}
      value={guest}
      options={[...guests, newGuest]}
      onChange={(clientId) => {
        dispatch(changeRow(row, { clientId }));
        // The page's selected guest moves along with the row, also when the number is a new one.
        setSelectedClient(clientId);
      }}
      testID="client-selection-button"
    />
  );
}

function CourseMenu({ row }: { row: InvoiceRow }) {
  const translate = useTranslate();
  const dispatch = useDispatch();
  const courses = useSelector((state) => state.mealCourses.list);
  // Id 0 can't be chosen, as it stands for no course: a row with mealCourse 0 gets the label for
  // that below.
  const offered = courses.filter(({ mealCourseId }) => mealCourseId !== 0);
  // Comes after all the hooks, so their order holds when the list of courses changes.
  if (offered.length === 0) return null;
  const { mealCourse } = row;
  // Looks in the full list for the name. A row with course 3 that isn't in the list falls back to
  // a label with the number 3.
  const own = courses.find(({ mealCourseId }) => mealCourseId === mealCourse)?.mealCourseName;
  const label = mealCourse
    ? (own ?? translate('labels.numbered.course', { number: mealCourse }))
    : translate('labels.mealCourseOut.withoutMealCourse');
  return (
    <RowMenu
      icon="room-service"
      label={label}
      value={mealCourse}
      options={offered.map(({ mealCourseId, mealCourseName }) => ({ label: mealCourseName, value: mealCourseId }))}
      onChange={(chosen) => dispatch(changeRow(row, { mealCourse: chosen }))}
      testID="course-selection-button"
    />
  );
}

/** Who a row is for, and with which course it comes. A side dish goes to the guest of its dish. */
export function RowClientAndCourseSelector({ row }: { row: InvoiceRow }) {
  const styles = useStyles();
  // Without guest numbers, or for a side dish, only the course menu is left.
  const hasGuests = useSelector(selectHasGuestNumbers);
  return (
    <div className={styles.menus}>
      {hasGuests && !row.masterRowId && <GuestMenu row={row} />}
      <CourseMenu row={row} />
    </div>
  );
}
