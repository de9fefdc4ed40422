import { messageOf } from '@/core/api/errors';
import { addPosErrorLog } from '@/core/log/appLogger';
import { saved } from '@/core/store/persistence';
import type { ThunkAction } from '@/core/store/thunk';
import { withTimeLimit } from '@/core/utils/timeLimit';
import { selectInvoice } from '@/features/invoice/selectors';
import type { Invoice } from '@/features/invoice/types';
import { setRoomChargePending } from '@/features/payment/actions';
import { settledBill } from '@/features/payment/operations/settledBill';
import { askingForMoney } from '@/features/paymentTypes/askingForMoney';
import { openCharge } from '@/features/paymentTypes/waysOfPaying';
import { translate } from '@/translations/translate';
import { setHotellinxTransferResolved, setHotellinxTransferUnconfirmed } from '../actions';
import { isForgotten } from '../rules/age';
import { selectUnconfirmedTransfer } from '../selectors';
import type { UnconfirmedTransfer } from '../types';
import type { HotelAnswer, RoomChargeFailure } from './answers';
import { because } from './answers';
import type { Booked } from './bookCharge';
import { bookCharge, goOnWithBill } from './bookCharge';
import { logForgotten, logNotSaved, tellRefused, tellUnclear } from './messages';

/** Somebody waits at the counter. */
const DISK_LIMIT = 5000;

const keep =
  (invoiceNo: number, charge: UnconfirmedTransfer): ThunkAction<Promise<void>> =>
  async (dispatch, getState) => {
    for (const [number, earlier] of Object.entries(getState().hotel.unconfirmedTransfers)) {
      if (isForgotten(earlier, charge.sentAt)) logForgotten(Number(number), earlier);
    }
    dispatch(setHotellinxTransferUnconfirmed(invoiceNo, charge));
    // A disk that fails mustn't keep guests from going to their rooms.
    await withTimeLimit(DISK_LIMIT, saved).catch((error) =>
      addPosErrorLog(`A room charge goes on without the disk: ${messageOf(error)}`),
    );
  };

type Ended = { booked: Booked | null } | { failure: RoomChargeFailure };

/** The room has been charged: whatever fails from here on is no reason to charge it again. */
const takePayment =
  (
    invoiceNo: number,
    payment: Extract<HotelAnswer, { outcome: 'charged' }>['payment'],
    before?: Invoice,
  ): ThunkAction<Promise<Ended>> =>
  async (dispatch, getState) => {
    try {
      return { booked: await dispatch(bookCharge(invoiceNo, payment, before)) };
    } catch (error) {
      logNotSaved(invoiceNo, selectUnconfirmedTransfer(getState(), invoiceNo), messageOf(error));
      tellUnclear(invoiceNo, 'labels.hotellinx.chargedNotSaved');
      return { failure: because(translate('labels.hotellinx.chargedNotSaved')) };
    }
  };

const hear =
  (invoiceNo: number, asking: Promise<HotelAnswer>, before: Invoice | undefined): ThunkAction<Promise<Ended>> =>
  async (dispatch) => {
    const answer = await asking.catch((error): HotelAnswer => {
      void addPosErrorLog(`Room charge of invoice ${invoiceNo}: ${messageOf(error)}`);
      return { outcome: 'unknown', why: because(translate('labels.hotellinx.transferUncertain')) };
    });
    if (answer.outcome === 'charged') return dispatch(takePayment(invoiceNo, answer.payment, before));
    if (answer.outcome === 'refused') dispatch(setHotellinxTransferResolved(invoiceNo));
    else tellUnclear(invoiceNo, 'labels.hotellinx.transferUncertain');
    return { failure: answer.why };
  };

/** One at a time, for all who ask for money, and nobody leaves the payment meanwhile. Null once the bill has its payment. */
const whileCharging =
  (invoiceNo: number, work: () => Promise<Ended>): ThunkAction<Promise<RoomChargeFailure | null>> =>
  async (dispatch) => {
    const run = async (): Promise<{ failure: RoomChargeFailure | null }> => {
      dispatch(setRoomChargePending(true));
      // Refusals before the hotel is asked are thrown, with the reason for the cashier.
      const ended = await work()
        .catch((error): Ended => ({ failure: because(messageOf(error)) }))
        .finally(() => dispatch(setRoomChargePending(false)));
      if ('failure' in ended) return ended;
      if (ended.booked) dispatch(goOnWithBill(invoiceNo, ended.booked));
      return { failure: null };
    };
    const ended = await askingForMoney().run(run);
    return ended ? ended.failure : { ...because(translate('labels.mews.paymentInProgress')), keepsGuests: true };
  };

export interface RoomOrder<C extends UnconfirmedTransfer> {
  /** As the cashier saw it. */
  seen: Invoice;
  /** The last look before the hotel is asked; throws the reason, for the cashier, when it isn't to be. */
  prepare: (invoice: Invoice) => ThunkAction<Promise<C>>;
  ask: (charge: C, invoice: Invoice) => ThunkAction<Promise<HotelAnswer>>;
}

/** Charges a whole bill to a room, from the press to the payment on the bill, whatever becomes of the page meanwhile. */
export const chargeRoom =
  <C extends UnconfirmedTransfer>({
    seen,
    prepare,
    ask,
  }: RoomOrder<C>): ThunkAction<Promise<RoomChargeFailure | null>> =>
  (dispatch, getState) => {
    const { invoiceNo } = seen;
    return dispatch(
      whileCharging(invoiceNo, async () => {
        // Pressed again before the page showed that the first press had no answer.
        if (openCharge(getState(), invoiceNo) !== null) throw new Error(translate('labels.gifto.otherPaymentLocked'));
        const invoice = dispatch(settledBill(seen));
        const charge = await dispatch(prepare(invoice));
        await dispatch(keep(invoiceNo, charge));
        return dispatch(hear(invoiceNo, dispatch(ask(charge, invoice)), invoice));
      }),
    );
  };

/** Settles a charge that had no answer. The bill may have another sum by now, or cash on it: that is no reason to refuse. */
export const chargeRoomAgain =
  (
    invoiceNo: number,
    askAgain: (charge: UnconfirmedTransfer) => ThunkAction<Promise<HotelAnswer>>,
  ): ThunkAction<Promise<RoomChargeFailure | null>> =>
  (dispatch, getState) =>
    dispatch(
      whileCharging(invoiceNo, async () => {
        const charge = selectUnconfirmedTransfer(getState(), invoiceNo);
        if (!charge) return { booked: null };
        const before = selectInvoice(getState(), invoiceNo);
        if (charge.answer) return dispatch(takePayment(invoiceNo, charge.answer, before));
        const ended = await dispatch(hear(invoiceNo, dispatch(askAgain(charge)), before));
        const isOpen = selectUnconfirmedTransfer(getState(), invoiceNo) !== undefined;
        if ('failure' in ended && !isOpen) tellRefused(ended.failure.texts);
        return ended;
      }),
    );

/** The cashier has made sure that the room was not charged: the bill is free for any payment, the room too. */
export const payAnotherWay =
  (invoiceNo: number): ThunkAction =>
  (dispatch, getState) => {
    const charge = selectUnconfirmedTransfer(getState(), invoiceNo);
    if (!charge || getState().payment.root.roomChargePending) return;
    logForgotten(invoiceNo, charge);
    dispatch(setHotellinxTransferResolved(invoiceNo));
  };
