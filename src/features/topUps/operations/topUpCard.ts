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

/**
 * What was booked is the top-up that was asked for, and not an earlier one that was still to be written down. The guest's
 * bank may have given less for it.
 */
const takeByCard =
  ({ device, amount, ...topUp }: NewTopUp & { device: Device }): ThunkAction<Promise<number>> =>
  async (dispatch, getState) => {
    const invoiceNo = topUpTransactionIdentifier();
    const clientCardId = `${topUp.card.clientCardId}`;
    void addPosLog(`Top-up of client card ${clientCardId} with ${amount} by card (${invoiceNo})`);
    const pressedAt = new Date().toISOString();
    const before = getState().topUps.last;
    const charge = { device, invoiceNo, sum: amount, tip: 0, clientCardId };
    cardInHand().topUp = topUp;
    try {
      await dispatch(takeCardPayment({ invoiceNo, total: amount, isTopUp: true, prepare: () => async () => charge }));
    } finally {
      cardInHand().topUp = null;
    }
    const { last } = getState().topUps;
    if (!last || last === before || `${last.clientCardId}` !== clientCardId) return 0;
    return last.transactionId >= pressedAt || last.amount === amount ? last.amount : 0;
  };

const takeByHand =
  ({ device: _, ...topUp }: NewTopUp): ThunkAction<number> =>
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
    return topUp.amount;
  };

const running = perStore(createRunGuard);

/**
 * Takes money from a client, and puts it on their card. Card and user are those of the press, whatever is on the screen by
 * the time that the money has come. Gives what was booked for this top-up; 0 when nothing was.
 */
export const topUpCard =
  (topUp: NewTopUp): ThunkAction<Promise<number>> =>
  async (dispatch) => {
    const { device } = topUp;
    const work = async (): Promise<number> => {
      dispatch(setRoomChargePending(true));
      try {
        return await (device ? dispatch(takeByCard({ ...topUp, device })) : dispatch(takeByHand(topUp)));
      } finally {
        dispatch(setRoomChargePending(false));
      }
    };
    return (await running().run(work)) ?? 0;
  };
