import { addPosErrorLog } from '@/core/log/appLogger';
import type { ThunkAction } from '@/core/store/thunk';
import { actionTime } from '@/core/utils/timeStamps';
import type { ClientCard } from '@/features/clients/types';
import { selectCurrencyCode } from '@/features/config/selectors';
import { addLog } from '@/features/logs/actions';
import { composeLog } from '@/features/logs/rules/composeLog';
import { getCardLoadingLogCodeAndDescription } from '@/features/logs/rules/paymentLogs';
import { confirmClientCardTopUpPayment } from '@/features/payment/operations/topUp';
import { printCardLoadingReceipt } from '@/features/printing/operations/cashSlips';
import { generateClientCardTopUpShiftObject } from '@/features/shifts/rules/paymentChanges';
import { shiftsOfSale } from '@/features/shifts/rules/sums';
import { selectPosShiftNo, selectShifts, selectWaiterShiftNo } from '@/features/shifts/selectors';
import type { Waiter } from '@/features/waiter/types';

export interface TopUp {
  card: Pick<ClientCard, 'clientCardId' | 'card' | 'firstName' | 'lastName'>;
  amount: number;
  paymentTypeId: number;
  paymentName: string;
  /** Who took the money. */
  user: Pick<Waiter, 'vxUserId'> & Partial<Waiter>;
  /** Of a payment on a terminal, which may be told of more than once: the card is loaded once for it. */
  transactionId?: string;
}

/** What the back office has to add to the card. Before it is sent again, `isOnCard` looks whether it arrived. */
const request = (clientCardId: number, { card, amount, paymentTypeId, user }: TopUp, currency: string) => {
  const { vxUserId } = user;
  const body = { amount, paymentType: paymentTypeId, vxUserId, currency, actionTime: actionTime() };
  const effect = { url: `ClientCards/${clientCardId}/IncreaseBalance`, method: 'POST', body };
  return { type: 'POST_CLIENT_CARD_INCREASE_BALANCE', card: card.card, meta: { offline: { effect } } } as const;
};

const log =
  (clientCardId: number, { card, amount, paymentTypeId, user }: TopUp): ThunkAction =>
  (dispatch, getState) => {
    const state = getState();
    const { code, description } = getCardLoadingLogCodeAndDescription(paymentTypeId, card);
    const { vxUserId } = user;
    const record = composeLog(code, {
      description,
      actionSum: amount,
      quantity: clientCardId,
      vxUserId,
      cashpointId: state.cashpoint.assigned?.cashpointId,
      shift: selectWaiterShiftNo(state, vxUserId),
      posShift: selectPosShiftNo(state),
    });
    dispatch(addLog(record));
  };

/**
 * A client's card holds more money. All of it happens in one breath: the disk knows either all or nothing. The receipt
 * comes after that, and can't undo it.
 */
export const loadClientCard =
  (topUp: TopUp): ThunkAction =>
  (dispatch, getState) => {
    const { card, amount, paymentTypeId, paymentName, user, transactionId } = topUp;
    const { clientCardId } = card;
    if (!clientCardId) throw new Error('Client card is required for top-up');
    if (!(amount > 0)) throw new Error('Top-up amount must be a positive number');
    if (!user.vxUserId) throw new Error('Active user is required for card loading');
    const state = getState();
    if (transactionId && state.topUps.last?.transactionId === transactionId) return;
    const cashpoint = state.cashpoint.assigned;
    const changes = shiftsOfSale(selectShifts(state), user.vxUserId).map((shift) =>
      generateClientCardTopUpShiftObject(shift, amount, paymentTypeId, user, cashpoint),
    );
    dispatch(request(clientCardId, topUp, selectCurrencyCode(state) || 'EUR'));
    if (transactionId) dispatch({ type: 'TopUps/TAKEN', topUp: { transactionId, clientCardId, amount } });
    void dispatch(confirmClientCardTopUpPayment(changes));
    dispatch({ type: 'Clients/CLIENT_CARD_BALANCE_LOADED', clientCardId, amount });
    dispatch(log(clientCardId, topUp));
    try {
      const waiter = { firstName: '', lastName: '', ...user };
      const receipt = { amount, paymentTypeId, paymentName, client: card, cardNo: card.card, waiter };
      dispatch(printCardLoadingReceipt(receipt));
    } catch (error) {
      void addPosErrorLog(`No receipt for money on the card of client ${clientCardId}: ${error}`);
    }
  };
