import { Button } from '@/components/buttons/Button';
import { ConfirmModal } from '@/components/dialogs/ConfirmModal';
import { Spinner } from '@/components/small/Spinner';
import { ThemedText } from '@/components/text/ThemedText';
import { TranslatedText } from '@/components/text/TranslatedText';
import { makeThemedStyles } from '@/components/theme/makeThemedStyles';
import { useSelector } from '@/core/store/hooks';
import { moneyText } from '@/core/utils/money';
import { terminalText } from '@/features/terminals/messages';
import { useTranslate } from '@/translations/useTranslate';
import { useCardRun } from './run/state';

const useStyles = makeThemedStyles(({ colors, sizing }) => ({
  status: {
    display: 'flex',
    flexDirection: 'column',
    alignItems: 'center',
    justifyContent: 'center',
    gap: sizing.spacing[30],
    border: `1px solid ${colors.border.light}`,
    borderRadius: sizing.borderRadius.md,
    minHeight: 143,
    padding: sizing.spacing[40],
  },
  total: { display: 'flex', flex: 1, alignItems: 'baseline', gap: sizing.spacing[20] },
}));

/** What the terminal is doing, in the cashier's language; the guest's PIN shows as stars. */
function TerminalStatus() {
  useTranslate();
  const { status, isEarlier } = useCardRun((run) => run);
  const pinLength = useSelector((state) => state.payment.terminal.pinLength);
  return (
    <>
      {isEarlier && <TranslatedText value="labels.terminalPayment.settlingEarlier" textAlign="center" />}
      <Spinner />
      {status && (
        <ThemedText size="lg" textAlign="center" testID="terminalStatus">
          {terminalText(status)}
        </ThemedText>
      )}
      {pinLength > 0 && <ThemedText size="2xl">{'*'.repeat(pinLength)}</ThemedText>}
    </>
  );
}

/** Stands over whatever screen is open as long as a terminal takes money from a guest's card. */
export function TerminalPaymentAmounts() {
  const styles = useStyles();
  const { total, stop } = useCardRun((run) => run);
  return (
    <ConfirmModal
      visible={total !== null}
      title="labels.terminalPayment.title"
      size="small"
      dismissable={false}
      alwaysHideCloseSign
      customFooterComponent={
        <>
          <div className={styles.total}>
            <TranslatedText value="labels.payment.total" accent="secondary" />
            <ThemedText type="title" size="xl" fontWeight={700} testID="terminalTotal">
              {moneyText(total)}
            </ThemedText>
          </div>
          <Button
            type="secondary"
            label="labels.button.cancel"
            disabled={!stop}
            onPress={() => stop?.()}
            testID="cancel"
          />
        </>
      }
    >
      <div className={styles.status}>
        <TerminalStatus />
      </div>
    </ConfirmModal>
  );
}
