/*
 * Draws the payment screen for one card payment type: the sum entry, the start button, a notice
 * and, when asked for, the tip dialog. The device found for the type decides whether the SDK
 * module's status is wanted, and that status goes into the payment hook, which hands back the
 * entry, the flags and both ways to start. Module messages and payment errors share one notice,
 * which is hidden while a payment is pending.
 */
import { ThemedText } from '@/components/text/ThemedText';
import { makeThemedStyles } from '@/components/theme/makeThemedStyles';
import { useSelector } from '@/core/store/hooks';
import { deviceFacts } from '@/features/devices/facts';
import { PaymentFrame } from '@/features/payment/entry/PaymentFrame';
import { PaymentSumInput } from '@/features/payment/entry/PaymentSumInput';
import { selectPayment } from '@/features/payment/selectors';
import { terminalText } from '@/features/terminals/messages';
import { READER_NOT_CONNECTED } from '@/features/terminals/sdk/payment';
import type { ModuleBlock } from '@/features/terminals/sdk/useAdyenSDKModuleStatus';
import { useAdyenSDKModuleStatus } from '@/features/terminals/sdk/useAdyenSDKModuleStatus';
import { useTranslate } from '@/translations/useTranslate';
import { cardDeviceFor } from '../cardDevice';
import { DeviceManagerButton } from './DeviceManagerButton';
import { TipSelectionModal } from './TipSelectionModal';
import { useCardPayment } from './useCardPayment';

const useStyles = makeThemedStyles(({ sizing }) => ({
  notice: { display: 'flex', flexDirection: 'column', alignItems: 'center', gap: sizing.spacing[20] },
}));

/** Why the last try took no money. */
const PaymentError = ({ text }: { text: string }) => (
  <ThemedText accent="error" size="lg" textAlign="center" testID="cardPaymentError">
    {text}
  </ThemedText>
);

interface NoticeProps {
  error: string | null;
  block: ModuleBlock;
}

/** Why no money was taken, or why none can be taken yet. */
function Notice({ error, block }: NoticeProps) {
  const styles = useStyles();
  // The module's message wins over a payment error: with both present, only the message is drawn.
  if (block.message)
    return (
      <ThemedText textAlign="start" accent={block.isError ? 'error' : 'secondary'}>
        {block.message}
      </ThemedText>
    );
  if (!error) return null;
  return (
    <div className={styles.notice}>
      <PaymentError text={terminalText(error)} />
      {error === READER_NOT_CONNECTED && <DeviceManagerButton />}
    </div>
  );
}

/** Takes a payment by card, on the terminal that is there for this payment type. */
export function CardPaymentView({ paymentTypeId }: { paymentTypeId: number }) {
  const device = useSelector((state) => cardDeviceFor(state, paymentTypeId));
  useTranslate();
  const { error: lastError } = useSelector(selectPayment);
  // Hooks have to run on every render, so without a device, or with one that doesn't need the SDK,
  // this is called with false instead of being skipped.
  const block = useAdyenSDKModuleStatus(!!device && !!deviceFacts(device.deviceId)?.needsSdk);
  const payment = useCardPayment(device, paymentTypeId, block.blocked);
  const { entry, isTooMuch, isDisabled, isPending, isAskingForTip, start, startWithTip } = payment;
  // Too large a sum hides the error of the last try for as long as it stands.
  const error = isTooMuch ? 'labels.transaction.invalidSum' : lastError;
  // A module message alone brings up no notice: it takes an error or a blocked module.
  const notice = (error || block.blocked) && !isPending ? <Notice error={error} block={block} /> : null;
  const button = { onPress: start, disabled: isDisabled || isPending, label: 'labels.payment.startPayment' } as const;
  return (
    <PaymentFrame button={button} isRunning={isPending} notice={notice} testID="cardPaymentView">
      <PaymentSumInput {...entry} />
      {isAskingForTip && <TipSelectionModal paymentAmount={entry.amounts.currentPayment} confirmTip={startWithTip} />}
    </PaymentFrame>
  );
}
