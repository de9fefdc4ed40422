import { useEffect, useState } from 'react';
import { ConfirmModal } from '@/components/dialogs/ConfirmModal';
import { useRunGuard } from '@/components/hooks/useRunGuard';
import { Icon } from '@/components/icons/Icon';
import { Spinner } from '@/components/small/Spinner';
import { TranslatedText } from '@/components/text/TranslatedText';
import { makeThemedStyles } from '@/components/theme/makeThemedStyles';
import { useAppTheme } from '@/components/theme/ThemeProvider';
import { useDispatch, useSelector } from '@/core/store/hooks';
import { forgetDevice } from '@/features/auth/operations/forgetDevice';
import { logOut, loseLogin } from '@/features/auth/operations/logOut';
import { selectIsLoginOver } from '@/features/auth/selectors';
import type { PlainTranslationKey } from '@/translations/key';
import { sendUnsentWork } from './operations/sendUnsentWork';
import type { UnsentWork } from './unsentWork';
import { isAllSent, selectUnsentWork } from './unsentWork';

interface LogOutDialogProps {
  visible: boolean;
  onClose: () => void;
  /** The device stays linked to its cashpoint in the back office. */
  keepsCashpoint?: boolean;
  /** Whoever asks may throw away what was sold. On the login page there may be nobody left to ask for more rights. */
  mayLose?: boolean;
  confirmLabel?: PlainTranslationKey;
}

const useStyles = makeThemedStyles(({ sizing }) => ({
  sending: { display: 'flex', alignItems: 'center', justifyContent: 'center', gap: sizing.spacing[30] },
  loss: { display: 'flex', justifyContent: 'center', gap: sizing.spacing[40] },
  texts: { display: 'flex', flexDirection: 'column', gap: sizing.spacing[20] },
}));

function Sending() {
  const styles = useStyles();
  return (
    <output className={styles.sending}>
      <Spinner />
      <TranslatedText value="labels.auth.sendingUnsent" accent="primaryMuted" />
    </output>
  );
}

function Loss({ unsent: { bills, others, papers }, mayLose }: { unsent: UnsentWork; mayLose: boolean }) {
  const styles = useStyles();
  const { colors } = useAppTheme();
  return (
    <div role="alert" className={styles.loss}>
      <Icon name="MaterialDesignIcons/alert-outline" color={colors.font.error} />
      <div className={styles.texts}>
        <TranslatedText textAlign="start" value="labels.auth.unsentWarning" fontWeight={600} accent="error" />
        {bills > 0 && (
          <TranslatedText textAlign="start" value="labels.auth.unsentBills" i18nOptions={{ count: bills }} />
        )}
        {others > 0 && (
          <TranslatedText textAlign="start" value="labels.auth.unsentChanges" i18nOptions={{ count: others }} />
        )}
        {papers > 0 && (
          <TranslatedText textAlign="start" value="labels.auth.unsentPapers" i18nOptions={{ count: papers }} />
        )}
        {!mayLose && <TranslatedText textAlign="start" value="labels.settings.youDoNotHaveAccess" fontWeight={600} />}
      </div>
    </div>
  );
}

/** Sends what waits as soon as the dialog opens. */
function useLastChance(isOpen: boolean): boolean {
  const dispatch = useDispatch();
  const [isSending, setSending] = useState(false);
  useEffect(() => {
    if (!isOpen) return;
    let isOver = false;
    setSending(true);
    void dispatch(sendUnsentWork()).then(() => !isOver && setSending(false));
    return () => {
      isOver = true;
    };
  }, [isOpen, dispatch]);
  return isSending;
}

/**
 * Asks before the company is logged out, and says what would be lost with it. Where the login's time is over nothing is: the
 * back office may take nothing because of that, and what was sold waits until the same cashpoint is bound again.
 */
export function LogOutDialog({
  visible,
  onClose,
  keepsCashpoint = false,
  mayLose = true,
  confirmLabel,
}: LogOutDialogProps) {
  const dispatch = useDispatch();
  const unsent = useSelector(selectUnsentWork);
  const isSending = useLastChance(visible);
  const isUnsent = !useSelector(isAllSent);
  const isKept = useSelector(selectIsLoginOver) && isUnsent;
  const isLossy = isUnsent && !isSending && !isKept;
  // It may have to renew its login first, to give the cashpoint back.
  const { run, isRunning } = useRunGuard();
  const end = keepsCashpoint ? logOut : forgetDevice;
  const leave = () => run(() => dispatch(isKept ? loseLogin() : end()).finally(onClose));
  return (
    <ConfirmModal
      visible={visible}
      title={keepsCashpoint ? 'labels.auth.logOutTitle' : 'labels.auth.disconnectTitle'}
      primaryButtonLabel={isLossy ? 'labels.auth.logOutAnyway' : (confirmLabel ?? 'labels.button.confirm')}
      primaryButtonProps={{ type: isLossy ? 'errorPrimary' : 'primary', loading: isRunning }}
      primaryDisabled={(isUnsent && isSending) || (isLossy && !mayLose)}
      secondaryButtonLabel="labels.button.cancel"
      onPrimaryPress={leave}
      onSecondaryPress={onClose}
      onClose={onClose}
    >
      {isUnsent && isSending && <Sending />}
      {isLossy && <Loss unsent={unsent} mayLose={mayLose} />}
    </ConfirmModal>
  );
}
