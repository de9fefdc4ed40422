/*
 * Asks how a missing shift is to begin and dispatches startShift with the opening cash. The
 * location state says whether the till's shift or a waiter's is wanted. From that and one setting
 * StartOf picks among three ways: take over the last shift's cash, begin with 0, or have the
 * drawer counted. Each way hands its cash to the same onStart, which adds the kind of shift.
 */
import { useLocation } from 'react-router';
import { KeyboardDismissView } from '@/components/keyboard/KeyboardDismissView';
import { ThemedText } from '@/components/text/ThemedText';
import { TranslatedText } from '@/components/text/TranslatedText';
import { DeviceType, useDeviceType } from '@/components/theme/deviceType';
import { makeThemedStyles } from '@/components/theme/makeThemedStyles';
import { useDispatch } from '@/core/store/hooks';
import { moneyText } from '@/core/utils/money';
import { useSetting } from '@/features/config/useSetting';
import { PageHeader } from '@/features/waiter/PageHeader';
import { CashCountForm } from '../CashCountForm';
import type { ShiftStart } from '../operations/startShift';
import { startShift } from '../operations/startShift';
import { StartQuestion } from './StartQuestion';
import { useCashBalance } from './useCashBalance';

/** What the guard knows of the shift that is missing. */
interface WantedShift {
  isPosShift?: boolean;
  zeroSumStart?: boolean;
}

/**
 * The ways of starting give only the cash and how it came about; StartOf adds isPosShift, so none
 * of them has to know which kind of shift it begins.
 */
type Start = (start: Omit<ShiftStart, 'isPosShift'>) => void;

const useStyles = makeThemedStyles(({ colors, sizing }) => ({
  sum: {
    border: `1px solid ${colors.border.light}`,
    borderRadius: sizing.borderRadius.md,
    padding: sizing.spacing[50],
    background: colors.backgroundColors.body,
  },
}));

/** The drawer is as the last shift left it. */
function StartWithPreviousCash({ onStart }: { onStart: Start }) {
  const styles = useStyles();
  // The cash is a number from the first render, as the hook falls back to this till's own last sum
  // and then to 0. The sum on the card can therefore still change while isLoading is true.
  const { cash, isLoading } = useCashBalance();
  return (
    <StartQuestion title="labels.shifts.startPOSShiftWithSum" isLoading={isLoading} onYes={() => onStart({ cash })}>
      <div className={styles.sum}>
        <ThemedText type="title" size={44} fontWeight={700} textAlign="center" testID="previousCash">
          {moneyText(cash)}
        </ThemedText>
        <TranslatedText value="labels.shifts.lastShiftEndingSum" size="sm" accent="secondary" textAlign="right" />
      </div>
    </StartQuestion>
  );
}

/**
 * Without any location state the defaults ask for a waiter's shift that begins with 0.
 */
function StartOf({ isPosShift = false, zeroSumStart = true }: WantedShift) {
  const dispatch = useDispatch();
  const takesPreviousCash = useSetting('strtPosSftPrevEndSum');
  const onStart: Start = (start) => dispatch(startShift({ isPosShift, ...start }));
  // This comes before the check of zeroSumStart, so with the setting on, a till's shift takes over
  // the last sum even where a start with 0 was wanted. A waiter's shift passes by.
  if (isPosShift && takesPreviousCash) return <StartWithPreviousCash onStart={onStart} />;
  if (zeroSumStart) {
    const title = isPosShift ? 'labels.shifts.startNewPOSShift' : 'labels.shifts.startNewUserShift';
    return <StartQuestion title={title} onYes={() => onStart({ cash: 0 })} />;
  }
  // Reached only when zeroSumStart is false. This is the one way that sets isCounted, as here
  // somebody has entered the sum.
  return (
    <CashCountForm
      title={isPosShift ? 'labels.shifts.startPosShift' : 'labels.shifts.startWaiterShift'}
      sumLabel={isPosShift ? 'labels.shifts.enterPosShiftMoney' : 'labels.shifts.enterShiftMoney'}
      actionLabel="labels.shifts.startShift"
      onConfirm={(cash) => onStart({ cash, isCounted: true })}
    />
  );
}

/** Nobody sells before the shift of the till, and their own, have begun. */
export function ShiftScreen() {
  const isMobile = useDeviceType() === DeviceType.Mobile;
  // The router gives null as state when none was passed, hence the empty object. The cast checks
  // nothing at runtime.
  const wanted = (useLocation().state ?? {}) as WantedShift;
  // The key mounts StartOf anew when the wanted kind changes, so nothing kept in the form or
  // question of one shift carries over to the next.
  return (
    <KeyboardDismissView>
      {isMobile && <PageHeader title="labels.shifts.shift" />}
      <StartOf key={String(wanted.isPosShift)} {...wanted} />
    </KeyboardDismissView>
  );
}
