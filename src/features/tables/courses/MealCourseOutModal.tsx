/*
 * Lists the courses of a bill with their dishes and the time since each was called, and sends the
 * chosen ones to the kitchen. The rows come from the store and are grouped by course; the times
 * come from the back office and are matched by course id. The two are independent: without the
 * times the courses can still be chosen and sent, and a notice offers to try again.
 */
import dayjs from 'dayjs';
import { useCallback, useEffect, useMemo, useState } from 'react';
import { Button } from '@/components/buttons/Button';
import { CheckMark } from '@/components/controls/CheckMark';
import { ConfirmModal } from '@/components/dialogs/ConfirmModal';
import { useRunGuard } from '@/components/hooks/useRunGuard';
import { Pressable } from '@/components/press/Pressable';
import { ThemedText } from '@/components/text/ThemedText';
import { TranslatedText } from '@/components/text/TranslatedText';
import { cx } from '@/components/theme/cx';
import { makeThemedStyles } from '@/components/theme/makeThemedStyles';
import { useDispatch, useSelector } from '@/core/store/hooks';
import { showToaster } from '@/core/toaster/toaster';
import { selectInvoice, selectInvoiceRows } from '@/features/invoice/selectors';
import { translate } from '@/translations/translate';
import { useTranslate } from '@/translations/useTranslate';
import { getMealCourseToKitchenTimes, sendMealCoursesToKitchen } from '../operations/callCourses';
import type { MealCourseOutGroup } from './groups';
import { cookedRows, courseGroups } from './groups';

const useStyles = makeThemedStyles(({ colors, sizing }) => ({
  courses: { display: 'flex', flexDirection: 'column', gap: sizing.spacing[20] },
  unknown: { display: 'flex', alignItems: 'center', justifyContent: 'space-between', gap: sizing.spacing[20] },
  course: {
    display: 'block',
    width: '100%',
    border: `1px solid ${colors.selection.border}`,
    borderRadius: sizing.borderRadius.md,
    padding: sizing.spacing[30],
    background: colors.selection.background,
    textAlign: 'left',
  },
  chosen: {
    boxShadow: `inset 0 0 0 1px ${colors.selection.pressedBorder}`,
    borderColor: colors.selection.pressedBorder,
    background: colors.selection.pressedBackground,
  },
  head: { display: 'flex', alignItems: 'center', gap: sizing.spacing[20] },
  name: { flex: 1 },
  line: {
    display: 'flex',
    gap: sizing.spacing[20],
    padding: `${sizing.spacing[20]}px 0`,
    '& + &': { borderTop: `1px solid ${colors.border.light}` },
  },
  quantity: { minWidth: 40 },
}));

/** Empty when it was never called. */
export function calledText(sent: string | undefined, now = dayjs()): string {
  // The empty string matters: dayjs(undefined) means now, which would show a course that was never
  // called as called 0 minutes ago. An empty string gives an invalid date and so an empty text.
  const time = dayjs(sent ?? '');
  if (!time.isValid()) return '';
  // The difference is cut to whole minutes. 135 gives 2 hours and 15 minutes, 59 stays in minutes,
  // and 60 is the first to read as 1 hour and 0 minutes.
  const all = now.diff(time, 'minute');
  const [hours, minutes] = [Math.floor(all / 60), all % 60];
  if (all < 60) return translate('labels.mealCourseOut.minAgo', { minutes });
  return translate('labels.mealCourseOut.minAndHourAgo', { hours, minutes });
}

interface MealCourseOutSectionProps {
  group: MealCourseOutGroup;
  isChosen: boolean;
  toggle: () => void;
  /**
   * Undefined when no time is known for this course, be it not called or not loaded; the card
   * shows no text in both cases.
   */
  sent: string | undefined;
}

/**
 * The whole card is one checkbox, so a press on a dish toggles its course as well.
 */
function MealCourseOutSection({ group, isChosen, toggle, sent }: MealCourseOutSectionProps) {
  const styles = useStyles();
  return (
    <Pressable
      role="checkbox"
      aria-checked={isChosen}
      style={cx(styles.course, isChosen && styles.chosen)}
      onPress={toggle}
    >
      <span className={styles.head}>
        <CheckMark checked={isChosen} />
        <ThemedText fontWeight={600} style={styles.name}>
          {group.mealCourseName}
        </ThemedText>
        <ThemedText size="sm" fontWeight={700}>
          {calledText(sent)}
        </ThemedText>
      </span>
      {group.data.map(({ productId, productName, quantity }) => (
        <span key={productId} className={styles.line}>
          <ThemedText fontWeight={700} style={styles.quantity}>{`${quantity}x`}</ThemedText>
          <ThemedText>{productName}</ThemedText>
        </span>
      ))}
    </Pressable>
  );
}

/** When each course was called last, as far as the back office can be asked. */
function useSentTimes(invoiceNo: number) {
  const isOnline = useSelector((state) => state.offline.online);
  // Keyed by course id. A failed load leaves the times already here in place, next to the notice.
  const [times, setTimes] = useState<Readonly<Record<number, string>>>({});
  // Starts as false so that the notice doesn't flash up before the first answer.
  const [isUnknown, setUnknown] = useState(false);
  const load = useCallback(async () => {
    try {
      // Thrown to land in the catch below: being offline then ends just like a failed request,
      // without sending one.
      if (!isOnline) throw new Error('offline');
      setTimes(await getMealCourseToKitchenTimes(invoiceNo));
      setUnknown(false);
    } catch {
      setUnknown(true);
    }
  }, [invoiceNo, isOnline]);
  // load gets a new identity when the bill or the connection changes, so coming back online
  // fetches the times without a press on the button.
  useEffect(() => void load(), [load]);
  return { times, isUnknown, load };
}

interface MealCourseOutModalProps {
  invoiceNo: number;
  onClose: () => void;
}

/** "They are ready for the mains": tells the kitchen which courses to cook now. */
export function MealCourseOutModal({ invoiceNo, onClose }: MealCourseOutModalProps) {
  const styles = useStyles();
  const dispatch = useDispatch();
  const translated = useTranslate();
  const invoice = useSelector((state) => selectInvoice(state, invoiceNo));
  const rows = useSelector((state) => selectInvoiceRows(state, invoiceNo));
  const courses = useSelector((state) => state.mealCourses.list);
  const products = useSelector((state) => state.products.products);
  // Course ids in the order they were picked, which is also the order in which they are sent and
  // named in the message: picking 3 and then 1 gives "3, 1".
  const [chosen, choose] = useState<readonly number[]>([]);
  const { times, isUnknown, load } = useSentTimes(invoiceNo);
  const { run, isRunning } = useRunGuard();
  const serviceCharge = useSelector((state) => state.config.serviceCharge);
  // Grouped again when one of the four inputs changes, not each time a course is ticked.
  const groups = useMemo(
    () => courseGroups(cookedRows(rows, serviceCharge), courses, products),
    [rows, serviceCharge, courses, products],
  );

  function send(): void {
    // Passes on all rows of the bill, not the filtered ones that the groups are made from, along
    // with the chosen ids.
    dispatch(sendMealCoursesToKitchen(rows, invoice, chosen));
    // The message comes right after the dispatch, without waiting for a result. The table line is
    // added if the bill has a table; spreading an undefined value adds nothing.
    showToaster('labels.mealCourseOut.mealCourseSentToKitchen', {
      type: 'normal',
      icon: 'room-service',
      i18nOptions: { courses: chosen.join(', ') },
      ...(invoice?.tableId && { subMessage: `${translated('labels.table')} ${invoice.tableId}` }),
    });
    onClose();
  }
  return (
    <ConfirmModal
      visible
      title="labels.mealCourseOut.title"
      alwaysShowClose
      onClose={onClose}
      primaryButtonLabel="labels.sendInvoice"
      primaryDisabled={chosen.length === 0}
      onPrimaryPress={send}
    >
      <div className={styles.courses}>
        {isUnknown && (
          <div className={styles.unknown}>
            <TranslatedText
              textAlign="start"
              value="labels.mealCourseOut.networkErr"
              size="sm"
              fontWeight={700}
              accent="error"
            />
            <Button
              type="secondary"
              size="small"
              label="labels.button.tryAgain"
              loading={isRunning}
              onPress={() => run(load)}
            />
          </div>
        )}
        {groups.map((group) => {
          const { mealCourseId } = group;
          // Toggling builds a new array, as React would ignore a changed old one. With [2, 3]
          // chosen, pressing 2 leaves [3], and pressing it again gives [3, 2].
          const isChosen = chosen.includes(mealCourseId);
          return (
            <MealCourseOutSection
              key={mealCourseId}
              group={group}
              isChosen={isChosen}
              sent={times[mealCourseId]}
              toggle={() => choose(isChosen ? chosen.filter((id) => id !== mealCourseId) : [...chosen, mealCourseId])}
            />
          );
        })}
      </div>
    </ConfirmModal>
  );
}
