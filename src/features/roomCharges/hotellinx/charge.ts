/*
 * Puts the whole open sum of a bill on a hotel guest's account over Hotellinx.
 * `chargeRoomWithHotellinx` gives two callbacks to the shared `chargeRoom`: one checks the bill
 * and gathers all that the hotel and the payment need into a `HotellinxCharge`, the other sends
 * that charge and turns the result into a `HotelAnswer`. The sending part is exported too, so that
 * one charge can go out again under the same transaction id.
 */
import { PaymentTypeId } from '@/core/constants/enums';
import type { ThunkAction } from '@/core/store/thunk';
import { withTimeLimit } from '@/core/utils/timeLimit';
import { getToPaySum } from '@/features/invoice/rules/payments';
import { selectInvoiceRows } from '@/features/invoice/selectors';
import type { Invoice } from '@/features/invoice/types';
import { generateInvoicePayment } from '@/features/payment/operations/generateInvoicePayment';
import { amountsOf } from '@/features/payment/rules/amounts';
import { sellsVouchersOffline } from '@/features/payment/selectors';
import type { HotelAnswer, RoomChargeFailure } from '../operations/answers';
import { chargeRoom } from '../operations/chargeRoom';
import type { HotellinxCharge, RoomChoice } from '../types';
import { selectHotellinxConfig } from './config';
import type { HotellinxError } from './errors';
import { getHotellinxErrorMessage } from './errors';
import type { HotelGuest } from './frames';
import { fitSalesSlots, groupRowsByHotellinxCode } from './salesSlots';
import type { HotellinxResult } from './steps';
import { hotellinxTransfer } from './steps';

/** Beside the two limits of the link itself. */
const GRACE = 5000;

/**
 * Throws, so a failed check in `prepare` ends it before a payment is made or a frame is sent.
 * `declined` is left out of the kinds because it needs the hotel's code and text.
 */
const refuse = (kind: Exclude<HotellinxError['kind'], 'declined'>): never => {
  throw new Error(getHotellinxErrorMessage({ kind }));
};

interface Choice {
  details: RoomChoice;
  /** Of the enquiry that found the guest. */
  transactionId: string;
  guest: HotelGuest;
}

const prepare =
  (invoice: Invoice, { details: { hotelId, room }, transactionId, guest }: Choice) =>
  async (...[dispatch, getState]: Parameters<ThunkAction>): Promise<HotellinxCharge> => {
    const state = getState();
    const sum = getToPaySum(invoice);
    // A room takes the bill as a whole: one earlier payment, or a sum of zero or less, stops it
    // here.
    if (invoice.payments.length > 0 || sum <= 0) refuse('priorPayments');
    if (sellsVouchersOffline(state, invoice.invoiceNo)) refuse('vouchersOffline');
    const invoiceRows = selectInvoiceRows(state, invoice.invoiceNo);
    const { useHotellinxCode, layout } = selectHotellinxConfig(state);
    const { products, productGroups } = state.products;
    // Floating point can leave 100 * 19.99 a hair off 1999, so the cents are rounded once here,
    // and the slots below are fitted to this same number.
    const amountCents = Math.round(100 * sum);
    // Without the setting the groups stay empty, and `fitSalesSlots` answers with a single slot
    // that has a blank code and the full sum.
    const groups = useHotellinxCode ? groupRowsByHotellinxCode(invoiceRows, products, productGroups) : [];
    const payment = await dispatch(
      generateInvoicePayment({
        invoice,
        invoiceRows,
        amounts: amountsOf(invoice, sum),
        paymentAmount: sum,
        paymentTypeId: PaymentTypeId.hotelPay,
        hotelPayment: { hotelId, room, clientName: guest.name },
      }),
    );
    return {
      system: 'hotellinx',
      transactionId,
      hotelId,
      room,
      guestNo: guest.guestNo,
      guestName: guest.name,
      amountCents,
      sentAt: Date.now(),
      slots: fitSalesSlots(groups, layout.salesSlots, amountCents),
      payment,
    };
  };

/** Only the hotel's own word ends a charge that was open already: whatever fails now says nothing of the first time. */
function answerOf(result: HotellinxResult<unknown>, { payment }: HotellinxCharge, isAgain: boolean): HotelAnswer {
  if (result.ok) return { outcome: 'charged', payment };
  const { kind } = result.error;
  // `noConnection` on a first try is a refusal, as nothing has left. The same error with `isAgain`
  // is `unknown`, because the earlier frame may have been booked. `transferUncertain` is `unknown`
  // both times.
  const isRefused = kind === 'declined' || (!isAgain && kind !== 'transferUncertain');
  // Only after a refusal by the hotel itself do the found guests stay on the screen.
  const why = { keepsGuests: kind === 'declined', texts: [getHotellinxErrorMessage(result.error)] };
  return { outcome: isRefused ? 'refused' : 'unknown', why };
}

/** Sends the transfer; `isAgain` when the hotel may have had it before. */
export const transferToHotellinx =
  (charge: HotellinxCharge, isAgain: boolean): ThunkAction<Promise<HotelAnswer>> =>
  async (dispatch, getState) => {
    const { connectTimeoutMs, answerTimeoutMs } = selectHotellinxConfig(getState());
    // Longer than both limits of the link together, 45 seconds for the cloud and 40 for a local
    // hotel, so that the link's own limits have time to run out first.
    const result = await withTimeLimit(connectTimeoutMs + answerTimeoutMs + GRACE, () =>
      dispatch(hotellinxTransfer(charge, isAgain)),
    );
    return answerOf(result, charge, isAgain);
  };

/** Puts a bill on the account of a guest whom an enquiry has found. */
export const chargeRoomWithHotellinx = (
  seen: Invoice,
  choice: Choice,
): ThunkAction<Promise<RoomChargeFailure | null>> =>
  chargeRoom<HotellinxCharge>({
    seen,
    prepare: (invoice) => prepare(invoice, choice),
    ask: (charge) => transferToHotellinx(charge, false),
  });
