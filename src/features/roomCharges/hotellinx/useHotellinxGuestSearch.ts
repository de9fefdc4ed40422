/*
 * Holds the state of a guest search: the room that was asked for, the guests found, the one
 * selected and the texts of what failed. `findGuests` fills it, `chargeRoom` uses it for the
 * transfer, and `resetSearch` empties it. Both actions go through one run guard, and `isBusy` also
 * covers a room charge that the store has as pending.
 */
import { useState } from 'react';
import { useRunGuard } from '@/components/hooks/useRunGuard';
import { useDispatch, useSelector } from '@/core/store/hooks';
import { latest } from '@/core/utils/latest';
import { getToPaySum } from '@/features/invoice/rules/payments';
import { usePaidBill } from '@/features/payment/entry/paymentPage';
import { selectPayment } from '@/features/payment/selectors';
import { translate } from '@/translations/translate';
import type { RoomChoice } from '../types';
import { chargeRoomWithHotellinx } from './charge';
import { getHotellinxErrorMessage } from './errors';
import type { HotelGuest } from './frames';
import { createTransactionIdForInvoice, hotellinxEnquiry } from './steps';

/** The guests of one room, and the id under which the hotel was asked for them: a transfer goes on with that. */
interface Found {
  details: RoomChoice;
  transactionId: string;
  guests: readonly HotelGuest[];
}

/** From a room's number to the guest whose account takes the bill. */
export function useHotellinxGuestSearch() {
  const dispatch = useDispatch();
  const { invoice } = usePaidBill();
  const { run, isRunning } = useRunGuard();
  const isCharging = useSelector((state) => selectPayment(state).roomChargePending);
  // `latest` is passed and not called: React runs it once as the initializer, so the same
  // `searches` lasts through all renders.
  const [searches] = useState(latest);
  const [found, setFound] = useState<Found | null>(null);
  const [selectedGuestNo, selectGuest] = useState<number | null>(null);
  const [failures, setFailures] = useState<readonly string[]>([]);

  // Also starts a new turn of `searches`, by which an enquiry still under way finds out that its
  // answer is no longer wanted.
  const resetSearch = () => {
    setFound(null);
    selectGuest(null);
    setFailures([]);
    return searches();
  };

  const findGuests = (details: RoomChoice) =>
    run(async () => {
      const isLatest = resetSearch();
      const transactionId = dispatch(createTransactionIdForInvoice(invoice.invoiceNo));
      const answer = await dispatch(hotellinxEnquiry({ ...details, transactionId }));
      // The search was reset while the hotel was answering, so neither guests nor failures may
      // appear now.
      if (!isLatest()) return;
      if (!answer.ok) setFailures([getHotellinxErrorMessage(answer.error)]);
      else if (!answer.value[0]) setFailures([translate('labels.mews.noClientsInGivenRoom')]);
      else {
        // The room is kept with its guests, so a charge goes to the room that was searched even if
        // the input has changed since.
        setFound({ details, transactionId, guests: answer.value });
        selectGuest(answer.value[0].guestNo);
      }
    });

  // Undefined after a reset or without a match, and then nothing can be charged.
  const guest = found?.guests.find(({ guestNo }) => guestNo === selectedGuestNo);

  const chargeRoom = () =>
    run(async () => {
      if (!found || !guest) return;
      setFailures([]);
      const failure = await dispatch(chargeRoomWithHotellinx(invoice, { ...found, guest }));
      if (!failure) return;
      // Must come before the texts are set, because the reset empties them. After a refusal by the
      // hotel the list stays, and another guest can be chosen.
      if (!failure.keepsGuests) resetSearch();
      setFailures(failure.texts);
    });

  return {
    guests: found?.guests,
    selectedGuestNo,
    selectGuest,
    failures,
    isBusy: isRunning || isCharging,
    isCharging,
    hasPriorPayments: invoice.payments.length > 0,
    canCharge: !!guest && !isRunning && !isCharging && getToPaySum(invoice) > 0 && invoice.payments.length === 0,
    resetSearch,
    findGuests,
    chargeRoom,
  };
}
