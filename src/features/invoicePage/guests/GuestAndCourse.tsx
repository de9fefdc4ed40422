import { makeThemedStyles } from '@/components/theme/makeThemedStyles';
import { useSelector } from '@/core/store/hooks';
import { ClientCodeDropdown } from './ClientCodeDropdown';
import { MealCourseList } from './MealCourseList';
import { selectHasGuestNumbers } from './selectors';

const useStyles = makeThemedStyles(({ sizing }) => ({
  line: {
    display: 'flex',
    flexShrink: 0,
    alignItems: 'center',
    gap: sizing.spacing[20],
    padding: sizing.spacing[20],
  },
  rest: { flex: 1, minWidth: 0 },
}));

/** Who the next product is for, and with which course it comes; nothing where the shop asks for neither. */
export function GuestAndCourse() {
  const styles = useStyles();
  const hasGuests = useSelector(selectHasGuestNumbers);
  const hasCourses = useSelector((state) => state.mealCourses.list.length > 0);
  if (!hasGuests && !hasCourses) return null;
  return (
    <div className={styles.line}>
      {hasGuests && <ClientCodeDropdown showAsDropdown={hasCourses} style={styles.rest} />}
      <MealCourseList style={styles.rest} />
    </div>
  );
}
