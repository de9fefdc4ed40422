/*
 * Takes a payment on a bill together with the hotel and room it is for. The choice comes up from
 * HotelRoomChoice into this view's state, and goes with the amounts from PaymentAmountView into
 * processInvoicePayment.
 */
import { useState } from 'react';
import { makeThemedStyles } from '@/components/theme/makeThemedStyles';
import { useDispatch } from '@/core/store/hooks';
import { PaymentAmountView } from '@/features/payment/entry/PaymentAmountView';
import type { BookPayment } from '@/features/payment/entry/useAmountPayment';
import { processInvoicePayment } from '@/features/payment/operations/processInvoicePayment';
import type { RoomChoice } from '../types';
import { HotelRoomChoice } from './HotelRoomChoice';

const useStyles = makeThemedStyles(({ sizing }) => ({ choice: { marginBottom: sizing.spacing[40] } }));

/** The till speaks with no hotel: somebody there reads on the bills which rooms owe what. */
export function NamedRoomView({ paymentTypeId }: { paymentTypeId: number }) {
  const styles = useStyles();
  const dispatch = useDispatch();
  const [choice, choose] = useState<RoomChoice | null>(null);
  // The closure holds the choice of its own render, so a corrected room number reaches the payment
  // through the next render's function.
  const book: BookPayment = ({ invoice, amounts, info, mayChange }) =>
    dispatch(processInvoicePayment(invoice, paymentTypeId, amounts, info, mayChange, choice));
  // While the hotel or the room is missing, choice is null, and null goes down in place of the
  // booking function.
  return (
    <PaymentAmountView paymentTypeId={paymentTypeId} book={choice && book}>
      <div className={styles.choice}>
        <HotelRoomChoice onChange={choose} />
      </div>
    </PaymentAmountView>
  );
}
