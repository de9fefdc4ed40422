import { ThemedText } from '@/components/text/ThemedText';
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

/** Why the last try took no money. */
function PaymentError() {
  useTranslate();
  const { error } = useSelector(selectPayment);
  return error ? (
    <ThemedText accent="error" size="lg" textAlign="center" testID="cardPaymentError">
      {terminalText(error)}
    </ThemedText>
  ) : null;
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
