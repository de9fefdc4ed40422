import { messageOf } from '@/core/api/errors';
import { addPosErrorLog, addPosLog } from '@/core/log/appLogger';
import type { ThunkAction } from '@/core/store/thunk';
import { showToaster } from '@/core/toaster/toaster';
import { setting } from '@/features/config/settings';
import { shownPayment } from '@/features/payment/entry/shownPayment';
import { askingForMoney } from '@/features/paymentTypes/askingForMoney';
import { openCashDrawer } from '@/features/printing/operations/cashDrawer';
import {
  transactionFailedAction,
  transactionStart,
  transactionSuccess,
  updateTransactionType,
} from '@/features/terminals/actions';
import type { Charge, Charged } from './charge';
import { charge } from './charge';
import type { Earlier } from './earlier';
import { settleEarlier } from './earlier';
import { goOnAndTell } from './goOnAndTell';
import { tellRecovered } from './messages';
import { printPapers } from './papers';
import { cardRun, endRun, showRun } from './state';

export interface CardPayment {
  invoiceNo: number;
  /** With the tip. */
  total: number;
  /** It puts money on a client's card, not towards a bill. */
  isTopUp?: boolean;
  /** The last look before the terminal is asked. Rejects with the reason, for the cashier, when it isn't to be. */
  prepare: () => ThunkAction<Promise<Charge>>;
}

/** The till had no answer when the cashier pressed, and has booked it by now; it may have come while somebody was asked. */
const hasComeOut = ({ status, pending }: Earlier): boolean =>
  status === 'recorded' || (status === 'alreadyRecorded' && !pending.money);

const take =
  ({ invoiceNo, isTopUp, prepare }: CardPayment): ThunkAction<Promise<Partial<Charged>>> =>
  async (dispatch) => {
    const earlier = await dispatch(settleEarlier({ invoiceNo, isTopUp }));
    // Whoever presses again after a top-up that wasn't written down means that one.
    if (isTopUp && earlier?.pending.isTopUp && hasComeOut(earlier)) {
      tellRecovered(earlier.pending);
      return {};
    }
    // The guest has paid this bill already: nothing more is asked for before the cashier has seen it.
    if (earlier?.amounts && earlier.pending.invoiceNo === invoiceNo) return { amounts: earlier.amounts };
    return dispatch(charge(await dispatch(prepare())));
  };

const finish =
  (invoiceNo: number, { answer, device }: Partial<Charged>): ThunkAction<Promise<void>> =>
  async (dispatch, getState) => {
    if (!answer || !device) return;
    try {
      if (setting(getState(), 'cashBoxWithCardPay')) dispatch(openCashDrawer());
      await dispatch(printPapers(answer, device, { gone: shownPayment(invoiceNo)?.gone }));
    } catch (error) {
      void addPosErrorLog(`After the card payment of invoice ${invoiceNo}: ${messageOf(error)}`);
    }
  };

const run =
  (payment: CardPayment): ThunkAction<Promise<boolean>> =>
  async (dispatch) => {
    const { invoiceNo, total } = payment;
    showRun({ invoiceNo, total });
    dispatch(updateTransactionType());
    dispatch(transactionStart(total, invoiceNo));
    try {
      const charged = await dispatch(take(payment));
      dispatch(transactionSuccess());
      await dispatch(finish(invoiceNo, charged));
      endRun();
      if (charged.amounts) dispatch(goOnAndTell(invoiceNo, charged.amounts));
      return true;
    } catch (error) {
      void addPosLog(`No card payment on invoice ${invoiceNo}: ${messageOf(error)}`);
      dispatch(transactionFailedAction(messageOf(error)));
      return false;
    } finally {
      endRun();
    }
  };

/**
 * Takes one payment by card, from the press to the money on the bill, whatever becomes of the page meanwhile. False when no
 * money was taken: the reason stands in the state's payment. A second press does nothing.
 */
export const takeCardPayment =
  (payment: CardPayment): ThunkAction<Promise<boolean>> =>
  async (dispatch) => {
    const { invoiceNo } = payment;
    const guard = askingForMoney();
    if (guard.isRunning()) {
      // Nothing on the screen shows whoever looks at this bill that a room or another bill is being charged.
      if (cardRun().invoiceNo !== invoiceNo) showToaster('labels.hardware.terminalBusyTryAgain', { type: 'error' });
      void addPosLog(`Card payment for invoice ${invoiceNo} is already in progress, ignoring duplicate start`);
      return false;
    }
    return (await guard.run(() => dispatch(run(payment)))) ?? false;
  };
