import { useState } from 'react';
import { shallowEqual } from 'react-redux';
import { ActionButton, ActionButtonType } from '@/components/buttons/ActionButton';
import { ConfirmModal } from '@/components/dialogs/ConfirmModal';
import { FadeModal } from '@/components/dialogs/FadeModal';
import { DeviceType, useDeviceType } from '@/components/theme/deviceType';
import { makeThemedStyles } from '@/components/theme/makeThemedStyles';
import { useDispatch, useSelector } from '@/core/store/hooks';
import { showToaster } from '@/core/toaster/toaster';
import { useSetting } from '@/features/config/useSetting';
import { CashCountForm } from '@/features/shifts/CashCountForm';
import { endShift } from '@/features/shifts/operations/endShift';
import type { PlainTranslationKey } from '@/translations/key';
import { CashInOutModal } from './CashInOutModal';
import { shiftActions } from './rules/shiftActions';

type Asked = 'cashIn' | 'cashOut' | 'confirmOwn' | 'warnOfBills' | 'countOwn' | 'countPos';

const useStyles = makeThemedStyles(({ colors, sizing }, isMobile: boolean) => ({
  buttons: {
    display: 'grid',
    gridTemplateColumns: `repeat(${isMobile ? 2 : 4}, minmax(0, 1fr))`,
    gap: sizing.spacing[30],
  },
  screen: { display: 'flex', flex: 1, minHeight: 0, background: colors.backgroundColors.body },
}));

const refuse = (reason: PlainTranslationKey | null) => () => {
  if (reason) showToaster(reason, { type: 'error' });
};

function CountScreen({ isPosShift, onClose }: { isPosShift: boolean; onClose: () => void }) {
  const styles = useStyles(false);
  const dispatch = useDispatch();
  return (
    <FadeModal visible onDismiss={onClose}>
      <div className={styles.screen}>
        <CashCountForm
          title={isPosShift ? 'labels.shifts.endPosShift' : 'labels.shifts.endWaiterShift'}
          sumLabel={isPosShift ? 'labels.shifts.enterPosShiftMoney' : 'labels.shifts.enterShiftMoney'}
          actionLabel="labels.shifts.endShift"
          onBack={onClose}
          onConfirm={async (cash) => {
            if (await dispatch(endShift(isPosShift, cash))) onClose();
          }}
        />
      </div>
    </FadeModal>
  );
}

/** Cash in and out, and the ends of both shifts, each as far as the waiter may. */
export function ShiftButtons({ onlyEnds = false }: { onlyEnds?: boolean }) {
  const isMobile = useDeviceType() === DeviceType.Mobile;
  const styles = useStyles(isMobile);
  const dispatch = useDispatch();
  const may = useSelector(shiftActions, shallowEqual);
  const isCounted = useSetting('enableShiftEndCash');
  const [asked, setAsked] = useState<Asked | null>(null);
  const close = () => setAsked(null);
  const movesCash = !onlyEnds || !isMobile;
  return (
    <>
      <div className={styles.buttons}>
        {movesCash && may.cashIn && (
          <ActionButton
            buttonIconSource="euro"
            buttonLabel="labels.shifts.cashIn"
            handlePress={() => setAsked('cashIn')}
          />
        )}
        {movesCash && may.cashOut && (
          <ActionButton
            buttonIconSource="euro"
            buttonLabel="labels.shifts.cashOut"
            handlePress={() => setAsked('cashOut')}
          />
        )}
        {may.endOwn && (
          <ActionButton
            buttonIconSource="logout"
            buttonLabel="labels.shifts.endWaiterShift"
            actionType={ActionButtonType.Primary}
            disabled={may.ownRefusal !== null}
            handlePressDisabled={refuse(may.ownRefusal)}
            handlePress={() => setAsked(isCounted ? 'countOwn' : 'confirmOwn')}
          />
        )}
        {may.endPos && (
          <ActionButton
            buttonIconSource="monitor"
            buttonLabel="labels.shifts.endPosShift"
            disabled={may.posRefusal !== null}
            handlePressDisabled={refuse(may.posRefusal)}
            handlePress={() => setAsked(may.hasOpenBills ? 'warnOfBills' : 'countPos')}
          />
        )}
      </div>
      {(asked === 'cashIn' || asked === 'cashOut') && <CashInOutModal isCashIn={asked === 'cashIn'} onClose={close} />}
      {(asked === 'countOwn' || asked === 'countPos') && (
        <CountScreen isPosShift={asked === 'countPos'} onClose={close} />
      )}
      <ConfirmModal
        visible={asked === 'confirmOwn'}
        size="small"
        title="labels.shifts.endWaiterShift"
        primaryButtonLabel="labels.shifts.endShift"
        secondaryButtonLabel="labels.button.cancel"
        onPrimaryPress={async () => {
          await dispatch(endShift(false, 0));
          close();
        }}
        onSecondaryPress={close}
        onClose={close}
      />
      <ConfirmModal
        visible={asked === 'warnOfBills'}
        size="small"
        title="labels.shifts.openInvWarning"
        primaryButtonLabel="labels.button.continue"
        secondaryButtonLabel="labels.button.cancel"
        onPrimaryPress={() => setAsked('countPos')}
        onSecondaryPress={close}
        onClose={close}
      />
    </>
  );
}
