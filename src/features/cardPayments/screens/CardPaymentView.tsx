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
const PaymentError = ({ text }: { text: string }) => (
  <ThemedText accent="error" size="lg" textAlign="center" testID="cardPaymentError">
    {text}
  </ThemedText>
);

/** Takes a payment on the card terminal at the counter. */
export function CardPaymentView() {
  const device = useSelector((state) => getCardPaymentDevice(selectDevices(state)));
  useTranslate();
  const { error } = useSelector(selectPayment);
  const { entry, isDisabled, isPending, isAskingForTip, start, startWithTip } = useCardPayment(device);
  const notice = error && !isPending ? <PaymentError text={terminalText(error)} /> : null;
  const button = { onPress: start, disabled: isDisabled || isPending, label: 'labels.payment.startPayment' } as const;
  return (
    <PaymentFrame button={button} isRunning={isPending} notice={notice} testID="cardPaymentView">
      <PaymentSumInput {...entry} />
      {isAskingForTip && <TipSelectionModal paymentAmount={entry.amounts.currentPayment} confirmTip={startWithTip} />}
    </PaymentFrame>
  );
}
