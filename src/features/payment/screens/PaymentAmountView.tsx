/*
 * Shows the sum field and a confirm button for one payment type, while useAmountPayment holds the
 * entered sum and carries out the payment. The button is offered to the surrounding window's
 * footer, and drawn here only when there is no such footer.
 */
import { Button } from '@/components/buttons/Button';
import { makeThemedStyles } from '@/components/theme/makeThemedStyles';
import { PaymentSumInput } from './PaymentSumInput';
import { usePaymentModalFooterAvailable, useRegisterPaymentModalFooter } from './paymentFooter';
import { useAmountPayment } from './useAmountPayment';

const useStyles = makeThemedStyles(({ sizing }) => ({
  view: { display: 'flex', flexDirection: 'column', gap: sizing.spacing[40], minHeight: 0 },
  content: { minHeight: 0, overflowY: 'auto' },
  footer: { display: 'flex', flexShrink: 0 },
  /** Pressed more than all the others. */
  confirm: { height: 72 },
}));

/** Takes every payment that needs nothing but a sum. */
export function PaymentAmountView({ paymentTypeId }: { paymentTypeId: number }) {
  const styles = useStyles();
  const { entry, isDisabled, isRunning, confirm } = useAmountPayment(paymentTypeId);
  const hasFooter = usePaymentModalFooterAvailable();
  // One object serves both places, so the footer's button and the one below can't differ in label,
  // action or disabled state.
  const button = {
    onPress: confirm,
    disabled: isDisabled,
    label: 'labels.button.confirm',
    testID: isDisabled ? 'confirm-disabled' : 'confirm',
  } as const;
  // Called whether or not there is a footer, as hooks mustn't depend on a condition.
  useRegisterPaymentModalFooter(button);
  return (
    <div className={styles.view} data-testid="commonPaymentView">
      <div className={styles.content}>
        <PaymentSumInput {...entry} />
      </div>
      {!hasFooter && (
        <footer className={styles.footer}>
          <Button {...button} size="large" maxWidth loading={isRunning} style={styles.confirm} />
        </footer>
      )}
    </div>
  );
}
