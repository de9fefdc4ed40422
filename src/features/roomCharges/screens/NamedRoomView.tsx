import { useState } from 'react';
import { useDispatch } from '@/core/store/hooks';
import { PaymentAmountView } from '@/features/payment/entry/PaymentAmountView';
import type { BookPayment } from '@/features/payment/entry/useAmountPayment';
import { processInvoicePayment } from '@/features/payment/operations/processInvoicePayment';
import type { RoomChoice } from '../types';
import { HotelRoomChoice } from './HotelRoomChoice';

/** The till speaks with no hotel: somebody there reads on the bills which rooms owe what. */
export function NamedRoomView({ paymentTypeId }: { paymentTypeId: number }) {
  const dispatch = useDispatch();
  const [choice, choose] = useState<RoomChoice | null>(null);
  const book: BookPayment = ({ invoice, amounts, info, mayChange }) =>
    dispatch(processInvoicePayment(invoice, paymentTypeId, amounts, info, mayChange, choice));
  return (
    <PaymentAmountView paymentTypeId={paymentTypeId} book={choice && book}>
      <HotelRoomChoice onChange={choose} />
    </PaymentAmountView>
  );
}
