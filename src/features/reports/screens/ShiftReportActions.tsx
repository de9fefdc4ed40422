/*
 * Offers the buttons that go with a shift report: choosing whose open shift is shown, opening or
 * leaving the history, and printing. The component keeps no state of its own; what it shows
 * follows from its props and the devices in the store, and each press is passed to a callback. A
 * past shift decides between two sets: its label with a close button, or the plain history icon.
 */
import { Button } from '@/components/buttons/Button';
import { RoundIconButton } from '@/components/buttons/RoundIconButton';
import { isSecondHalf } from '@/components/press/doublePress';
import { DeviceType, useDeviceType } from '@/components/theme/deviceType';
import { makeThemedStyles } from '@/components/theme/makeThemedStyles';
import { useSelector } from '@/core/store/hooks';
import { selectDevices } from '@/features/devices/selectors';
import { hasReceiptPrinter } from '@/features/printing/rules/printerChoice';
import { useTranslate } from '@/translations/useTranslate';
import { userName } from '../names';
import type { PastShift } from '../types';

/**
 * Gives an empty string without a past shift, but only after all hooks have run, as their order
 * must not change between renders.
 */
function usePastLabel(past: PastShift | null): string {
  const translate = useTranslate();
  const isMobile = useDeviceType() === DeviceType.Mobile;
  const name = useSelector((state) => (past ? userName(state, past.shift.vxUserId) : ''));
  if (!past) return '';
  const { shiftNo, isPosShift } = past.shift;
  // A POS shift is named by its kind. Otherwise the name from the store wins, then the one that
  // came with the past shift, then the text for an unknown user. Shift 42 of Anna reads '#42 ·
  // Anna', and just '#42' on mobile.
  const owner = isPosShift
    ? translate('labels.shifts.shiftReport.posShiftReport')
    : name || past.userName || translate('labels.shifts.unknownUser');
  return isMobile ? `#${shiftNo}` : `#${shiftNo} · ${owner}`;
}

interface ShiftReportActionsProps {
  /** Whose open shift is shown; nothing where there is no choice. */
  userLabel: string | null;
  chooseUser: () => void;
  past: PastShift | null;
  /**
   * Counts only while no past shift is shown; with one on screen, the button to reopen the history
   * is there regardless.
   */
  hasHistory: boolean;
  openHistory: () => void;
  leaveHistory: () => void;
  /** Rests while it is left out. */
  print?: () => void;
  hasReport: boolean;
}

const useStyles = makeThemedStyles({ named: { minWidth: 0 } });

export function ShiftReportActions(props: ShiftReportActionsProps) {
  const { userLabel, chooseUser, past, hasHistory, openHistory, leaveHistory, print, hasReport } = props;
  const pastLabel = usePastLabel(past);
  // Decides whether the print button exists, whereas a missing print callback merely disables it.
  // The selector has to stay on the left of the &&: on the right it would be skipped whenever
  // there is no report, and the order of hooks would break.
  const canPrint = hasReceiptPrinter(useSelector(selectDevices)) && hasReport;
  const { named } = useStyles();
  // The labels are finished text such as a person's name, not translation keys, hence no
  // translation.
  const secondary = { type: 'secondary', size: 'small', translateLabel: false, style: named } as const;
  // Only a null userLabel hides the user button; an empty string would still show it.
  return (
    <>
      {userLabel !== null && (
        <Button
          {...secondary}
          label={userLabel}
          rightIcon="chevron-down"
          onPress={chooseUser}
          testID="shiftReportUser"
        />
      )}
      {past && (
        <>
          <Button
            {...secondary}
            label={pastLabel}
            leftIcon="history"
            onPress={openHistory}
            testID="shiftHistoryReopen"
          />
          <RoundIconButton icon="close" label="labels.button.close" onPress={leaveHistory} testID="shiftHistoryExit" />
        </>
      )}
      {!past && hasHistory && (
        <RoundIconButton
          icon="history"
          label="labels.shifts.shiftHistory.title"
          onPress={openHistory}
          testID="shiftHistoryOpen"
        />
      )}
      {canPrint && (
        <RoundIconButton
          icon="printer-outline"
          label="labels.print"
          disabled={!print}
          // Who presses twice wants one paper.
          onPress={(event) => !isSecondHalf(event) && print?.()}
          testID="shiftReportPrint"
        />
      )}
    </>
  );
}
