/*
 * Lets the cashier settle a room charge whose outcome is open: ask again, or give it up and pay in
 * another way. The retry goes through tryAgain, whose failure texts land in local state and are
 * shown as the notice. Giving up goes through payAnotherWay, which drops the record.
 */
import { useState } from 'react';
import { useDispatch, useSelector } from '@/core/store/hooks';
import { moneyText } from '@/core/utils/money';
import { OpenChargeBox } from '@/features/payment/entry/OpenChargeBox';
import { PaymentFrame } from '@/features/payment/entry/PaymentFrame';
import { selectPayment } from '@/features/payment/selectors';
import { useTranslate } from '@/translations/useTranslate';
import { payAnotherWay } from '../operations/chargeRoom';
import { tryAgain } from '../operations/tryAgain';
import type { UnconfirmedTransfer } from '../types';
import { Failures, Waiting } from './Notes';

interface OpenRoomChargeProps {
  invoiceNo: number;
  charge: UnconfirmedTransfer;
}

/** Nobody knows whether the room was charged: in the place of the search for another one. */
export function OpenRoomCharge({ invoiceNo, charge }: OpenRoomChargeProps) {
  const dispatch = useDispatch();
  const translate = useTranslate();
  const [failures, setFailures] = useState<readonly string[]>([]);
  // Kept in the store and not in this component, so a retry that outlives the page still shows as
  // running when the page is opened again.
  const isRunning = useSelector((state) => selectPayment(state).roomChargePending);
  // An answer in the record means that the room has been charged and only the booking failed: the
  // text says so, and a retry books that answer without asking the hotel.
  const { room, guestName, amountCents, answer } = charge;
  // The record counts in cents, so 1250 goes to moneyText as 12.5. An empty room or guest name
  // becomes a dash.
  const values = { amount: moneyText(amountCents / 100), room: room || '–', guest: guestName || '–' };
  const press = async () => {
    // Cleared first, so that old failures don't stand beside the spinner of the new attempt.
    setFailures([]);
    // Null means that no failure is left to show, and becomes an empty list.
    setFailures((await dispatch(tryAgain(invoiceNo)))?.texts ?? []);
  };
  return (
    <PaymentFrame
      button={{ onPress: press, disabled: isRunning, label: 'labels.gifto.retry' }}
      isRunning={isRunning}
      notice={<Failures texts={failures} />}
      testID="openRoomCharge"
    >
      {isRunning ? (
        <Waiting text="labels.mews.paymentInProgress" />
      ) : (
        <OpenChargeBox
          text={translate(answer ? 'labels.hotelPay.charged' : 'labels.hotelPay.unconfirmed', values)}
          warning="labels.hotelPay.payAnotherWayWarning"
          claim="labels.hotelPay.notCharged"
          onPayAnotherWay={() => dispatch(payAnotherWay(invoiceNo))}
        />
      )}
    </PaymentFrame>
  );
}
