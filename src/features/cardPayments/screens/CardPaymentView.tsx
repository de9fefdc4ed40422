import { ThemedText } from '@/components/text/ThemedText';
import { makeThemedStyles } from '@/components/theme/makeThemedStyles';
import { useSelector } from '@/core/store/hooks';
import { getCardPaymentDevice } from '@/features/devices/rules/paymentDevices';
import { selectDevices } from '@/features/devices/selectors';
import { PaymentFrame } from '@/features/payment/entry/PaymentFrame';
import { PaymentSumInput } from '@/features/payment/entry/PaymentSumInput';
import { selectPayment } from '@/features/payment/selectors';
import { terminalText } from '@/features/terminals/messages';
import { useTranslate } from '@/translations/useTranslate';
import { TipSelectionModal } from './TipSelectionModal';
import { useCardPayment } from './useCardPayment';

const useStyles = makeThemedStyles(({ sizing }) => ({ error: { marginTop: sizing.spacing[30] } }));

/** Why the last try took no money. */
function PaymentError() {
  const styles = useStyles();
  useTranslate();
  const { error } = useSelector(selectPayment);
  if (!error) return null;
  return (
    <ThemedText accent="error" size="lg" textAlign="center" style={styles.error} testID="cardPaymentError">
      {terminalText(error)}
    </ThemedText>
  );
}

/** Takes a payment on the card terminal at the counter. */
export function CardPaymentView() {
  const device = useSelector((state) => getCardPaymentDevice(selectDevices(state)));
  const { entry, isDisabled, isPending, isAskingForTip, start, startWithTip } = useCardPayment(device);
  const button = { onPress: start, disabled: isDisabled || isPending, label: 'labels.payment.startPayment' } as const;
  return (
    <PaymentFrame button={button} isRunning={isPending} testID="cardPaymentView">
      <PaymentSumInput {...entry} />
      {!isPending && <PaymentError />}
      {isAskingForTip && <TipSelectionModal paymentAmount={entry.amounts.currentPayment} confirmTip={startWithTip} />}
    </PaymentFrame>
  );
}
