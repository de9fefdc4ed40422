import dayjs from 'dayjs';
import { PaymentTypeId } from '@/core/constants/enums';
import { addPosErrorLog, addPosLog } from '@/core/log/appLogger';
import { perStore } from '@/core/store/holder';
import type { ThunkAction } from '@/core/store/thunk';
import { createRunGuard } from '@/core/utils/runGuard';
import { takeCardPayment } from '@/features/cardPayments/run/cardPayment';
import { setting } from '@/features/config/settings';
import type { Device } from '@/features/devices/types';
import { setRoomChargePending } from '@/features/payment/actions';
import { openCashDrawer } from '@/features/printing/operations/cashDrawer';
import { cardInHand } from './bookCardTopUp';
import type { TopUp } from './loadClientCard';
import { loadClientCard } from './loadClientCard';

/** There is no bill: the terminal gets the moment for its number. */
const topUpTransactionIdentifier = (): number => Number(dayjs().format('DDMMYYYYHHmmss'));

export type NewTopUp = Omit<TopUp, 'transactionId'> & {
  /** The terminal that takes the money, where one does. */
  device?: Device;
};

/** What was booked is the top-up that was asked for, and not an earlier one that was still to be written down. */
const takeByCard =
  ({ device, amount, ...topUp }: NewTopUp & { device: Device }): ThunkAction<Promise<boolean>> =>
  async (dispatch, getState) => {
    const invoiceNo = topUpTransactionIdentifier();
    const clientCardId = `${topUp.card.clientCardId}`;
    void addPosLog(`Top-up of client card ${clientCardId} with ${amount} by card (${invoiceNo})`);
    const before = getState().topUps.last;
    const charge = { device, invoiceNo, sum: amount, tip: 0, clientCardId };
    cardInHand().topUp = topUp;
    try {
      await dispatch(takeCardPayment({ invoiceNo, total: amount, isTopUp: true, prepare: () => async () => charge }));
    } finally {
      cardInHand().topUp = null;
    }
    const { last } = getState().topUps;
    return last !== before && `${last?.clientCardId}` === clientCardId && last?.amount === amount;
  };

const takeByHand =
  ({ device: _, ...topUp }: NewTopUp): ThunkAction<boolean> =>
  (dispatch, getState) => {
    dispatch(loadClientCard(topUp));
    try {
      const isCash = topUp.paymentTypeId === PaymentTypeId.cash;
      if (isCash && setting(getState(), 'cashBoxWithCashPay')) dispatch(openCashDrawer(true));
      const isCard = topUp.paymentTypeId === PaymentTypeId.fakeEmv;
      if (isCard && setting(getState(), 'cashBoxWithCardPay')) dispatch(openCashDrawer());
    } catch (error) {
      void addPosErrorLog(`The drawer stays closed after a top-up: ${error}`);
    }
    return true;
  };

const running = perStore(createRunGuard);

/**
 * Takes money from a client, and puts it on their card. Card and user are those of the press, whatever is on the screen by
 * the time that the money has come. False when this top-up wasn't booked.
 */
export const topUpCard =
  (topUp: NewTopUp): ThunkAction<Promise<boolean>> =>
  async (dispatch) => {
    const { device } = topUp;
    const work = async (): Promise<boolean> => {
      dispatch(setRoomChargePending(true));
      try {
        return await (device ? dispatch(takeByCard({ ...topUp, device })) : dispatch(takeByHand(topUp)));
      } finally {
        dispatch(setRoomChargePending(false));
      }
    };
    return (await running().run(work)) ?? false;
  };
