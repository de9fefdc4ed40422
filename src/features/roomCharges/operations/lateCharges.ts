import { messageOf } from '@/core/api/errors';
import { addPosErrorLog } from '@/core/log/appLogger';
import type { OpenQuestion } from '@/core/outbox/openQuestions';
import type { RootState } from '@/core/store/state';
import type { ThunkAction } from '@/core/store/thunk';
import { selectInvoice } from '@/features/invoice/selectors';
import type { Invoice } from '@/features/invoice/types';
import { selectActiveWaiter } from '@/features/waiter/selectors';
import { setHotellinxTransferResolved } from '../actions';
import { chargedFrom, isOver } from '../rules/bills';
import { selectBillsWithOpenCharge, selectUnconfirmedTransfer } from '../selectors';
import type { HotelPaymentRecord, UnconfirmedTransfer } from '../types';
import { bookCharge, goOnWithBill } from './bookCharge';
import { logForgotten, tellLeftOpen } from './messages';
import { readOfficeCopy } from './officeCopy';

/** A payment counts in the shift of whoever works here, and a hotel that is being asked gives its own answer. */
const canSettle = (state: RootState): boolean =>
  selectActiveWaiter(state) !== null && !state.payment.root.roomChargePending;

const openCharges = ({ hotel }: RootState): [invoiceNo: number, charge: UnconfirmedTransfer][] =>
  Object.entries(hotel.unconfirmedTransfers).map(([invoiceNo, charge]) => [Number(invoiceNo), charge]);

const settle =
  (invoiceNo: number, payment: HotelPaymentRecord, known?: Invoice): ThunkAction<Promise<void>> =>
  async (dispatch) => {
    const booked = await dispatch(bookCharge(invoiceNo, payment, known));
    if (booked) dispatch(goOnWithBill(invoiceNo, booked));
  };

const complain =
  (invoiceNo: number) =>
  (error: unknown): void =>
    void addPosErrorLog(`Late room charge of invoice ${invoiceNo}: ${messageOf(error)}`);

/** The back office's copy of a bill has come with the payment that was waited for. */
const takeArrived = (): ThunkAction => (dispatch, getState) => {
  const state = getState();
  const isOurs = chargedFrom(state.cashpoint.assigned?.cashpointId);
  for (const [invoiceNo, { system, answer }] of openCharges(state)) {
    // With a number it was tried before, and the cashier tries again.
    const isAwaited = system !== 'hotellinx' && !answer?.rowId;
    const payment = isAwaited && selectInvoice(state, invoiceNo)?.payments.find(isOurs);
    if (payment) dispatch(settle(invoiceNo, payment)).catch(complain(invoiceNo));
  }
};

/** Its bill has ended elsewhere: nobody will open it here again to find out. Rejects while that can't be looked at. */
const clearUp =
  (invoiceNo: number): ThunkAction<Promise<void>> =>
  async (dispatch, getState) => {
    const charge = selectUnconfirmedTransfer(getState(), invoiceNo);
    if (!charge) return;
    const copy = await dispatch(readOfficeCopy(invoiceNo));
    const state = getState();
    if (copy?.isOpen && !selectInvoice(state, invoiceNo)) throw new Error('The bill is still to come');
    if (selectUnconfirmedTransfer(state, invoiceNo) !== charge || !canSettle(state)) return;
    const payment = charge.answer ?? (charge.system === 'hotellinx' ? undefined : copy?.payment);
    if (payment) await dispatch(settle(invoiceNo, payment, copy?.invoice));
    if (selectUnconfirmedTransfer(getState(), invoiceNo) !== charge) return;
    logForgotten(invoiceNo, charge);
    tellLeftOpen(invoiceNo, charge);
    dispatch(setHotellinxTransferResolved(invoiceNo));
  };

/** Rooms that may have been charged for bills which have ended at another till meanwhile. */
export const roomsOfEndedBills: OpenQuestion = {
  about: 'The late room charge',
  waiting: (state) =>
    canSettle(state)
      ? selectBillsWithOpenCharge(state).filter((invoiceNo) => isOver(selectInvoice(state, invoiceNo)))
      : [],
  look: clearUp,
};

/** Settles what the bills that are still here tell since a hotel was asked. */
export const settleLateCharges = (): ThunkAction => (dispatch, getState) => {
  if (canSettle(getState())) dispatch(takeArrived());
};
