import { useState } from 'react';
import { useSelector } from '@/core/store/hooks';
import { usePaidBill } from '@/features/payment/entry/paymentPage';
import { selectPayment } from '@/features/payment/selectors';
import { HotellinxGuestSearchView } from '../hotellinx/HotellinxGuestSearchView';
import { MewsPaymentView } from '../mews/MewsPaymentView';
import { OperaPaymentView } from '../opera/OperaPaymentView';
import { selectHotelSystem, selectUnconfirmedTransfer } from '../selectors';
import { NamedRoomView } from './NamedRoomView';
import { OpenRoomCharge } from './OpenRoomCharge';

const views = { mews: MewsPaymentView, opera: OperaPaymentView, hotellinx: HotellinxGuestSearchView };

/** Puts a bill on a room: by the hotel's own system, or where there is none by the room's number. */
export function RoomChargeView({ paymentTypeId }: { paymentTypeId: number }) {
  const { invoiceNo } = usePaidBill().invoice;
  const system = useSelector(selectHotelSystem);
  const charge = useSelector((state) => selectUnconfirmedTransfer(state, invoiceNo));
  const isAsking = useSelector((state) => selectPayment(state).roomChargePending);
  // While a hotel is being asked the view that did it stays: a refusal must find the guest's room still chosen.
  const [isOpen, setOpen] = useState(!!charge);
  if (!isAsking && isOpen !== !!charge) setOpen(!!charge);
  if (isOpen && charge) return <OpenRoomCharge invoiceNo={invoiceNo} charge={charge} />;
  if (!system) return <NamedRoomView paymentTypeId={paymentTypeId} />;
  const View = views[system];
  return <View />;
}
