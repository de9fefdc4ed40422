import type { ReactNode } from 'react';
import { Button } from '@/components/buttons/Button';
import { makeThemedStyles } from '@/components/theme/makeThemedStyles';
import { useDispatch } from '@/core/store/hooks';
import { processInvoicePayment } from '../operations/processInvoicePayment';
import { PaymentSumInput } from './PaymentSumInput';
import { usePaymentModalFooterAvailable, useRegisterPaymentModalFooter } from './paymentFooter';
import type { BookPayment } from './useAmountPayment';
import { useAmountPayment } from './useAmountPayment';

const useStyles = makeThemedStyles(({ sizing }) => ({
  view: { display: 'flex', flexDirection: 'column', gap: sizing.spacing[40], minHeight: 0 },
  content: { minHeight: 0, overflowY: 'auto' },
  footer: { display: 'flex', flexShrink: 0 },
  /** Pressed more than all the others. */
  confirm: { height: 72 },
}));

const useOwnBooking = (): BookPayment => {
  const dispatch = useDispatch();
  return ({ invoice, paymentTypeId, amounts, info, mayChange }) =>
    dispatch(processInvoicePayment(invoice, paymentTypeId, amounts, info, mayChange));
};

interface PaymentAmountViewProps {
  paymentTypeId: number;
  /** What the button does, where a payment isn't simply booked; null until all that it needs was chosen. */
  book?: BookPayment | null;
  /** What else has to be chosen, above the sum. */
  children?: ReactNode;
}

/** Takes every payment that needs nothing but a sum, and is a part of the views that ask for more. */
export function PaymentAmountView({ paymentTypeId, book, children }: PaymentAmountViewProps) {
  const styles = useStyles();
  const ownBooking = useOwnBooking();
  const { entry, isDisabled, isRunning, confirm } = useAmountPayment(
    paymentTypeId,
    book === undefined ? ownBooking : book,
  );
  const hasFooter = usePaymentModalFooterAvailable();
  const button = {
    onPress: confirm,
    disabled: isDisabled,
    label: 'labels.button.confirm',
    testID: isDisabled ? 'confirm-disabled' : 'confirm',
  } as const;
  useRegisterPaymentModalFooter(button);
  return (
    <div className={styles.view} data-testid="commonPaymentView">
      <div className={styles.content}>
        {children}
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
