import type { ReactNode } from 'react';
import { useDispatch } from '@/core/store/hooks';
import { processInvoicePayment } from '../operations/processInvoicePayment';
import { PaymentFrame } from './PaymentFrame';
import { PaymentSumInput } from './PaymentSumInput';
import type { BookPayment } from './useAmountPayment';
import { useAmountPayment } from './useAmountPayment';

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
  const ownBooking = useOwnBooking();
  const { entry, isDisabled, isRunning, confirm } = useAmountPayment(
    paymentTypeId,
    book === undefined ? ownBooking : book,
  );
  const button = { onPress: confirm, disabled: isDisabled, label: 'labels.button.confirm' } as const;
  return (
    <PaymentFrame button={button} isRunning={isRunning} testID="commonPaymentView">
      {children}
      <PaymentSumInput {...entry} />
    </PaymentFrame>
  );
}
