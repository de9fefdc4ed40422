/*
 * Holds the tips as typed, checks whether they are complete, and books them. payTips first turns
 * the amounts into payments, then records them in the shifts, and last adds them to the bill's tip
 * payments.
 */
import { createSelector } from 'reselect';
import type { ThunkAction } from '@/core/store/thunk';
import { roundMoney } from '@/core/utils/numbers';
import { actionTime } from '@/core/utils/timeStamps';
import type { Invoice, InvoicePayment } from '@/features/invoice/types';
import { getAllowedTips } from '@/features/paymentTypes/rules/availability';
import type { PaymentType } from '@/features/paymentTypes/types';
import { changeShifts } from '@/features/shifts/operations/changeShifts';
import { generatePaymentShiftObject } from '@/features/shifts/rules/paymentChanges';
import { selectPosShiftNo, selectShiftsOfSale, selectWaiterShiftNo } from '@/features/shifts/selectors';
import { selectActiveWaiter } from '@/features/waiter/selectors';
import { generateInvoicePayment } from '../operations/generateInvoicePayment';
import { addTipPayments } from '../operations/tips';
import { selectPayment } from '../selectors';

export interface Tip {
  /** As typed. */
  amount: string;
  info: string;
}

/** By payment type. */
export type Tips = Readonly<Record<number, Tip>>;

/**
 * Stands in for types without an entry, both on screen and in the check, so it must not be changed
 * in place.
 */
export const noTip: Tip = { amount: '', info: '' };

export const selectTipTypes = createSelector(selectPayment, ({ paymentTypes, availablePaymentTypes }) =>
  getAllowedTips(paymentTypes, availablePaymentTypes),
);

/** Some tips want a word on who gave them. */
export const areTipsComplete = (types: readonly PaymentType[], tips: Tips): boolean =>
  types.every(({ paymentTypeId, additionalInfo }) => {
    const { amount, info } = tips[paymentTypeId] ?? noTip;
    // Info is needed only where the type asks for it and the amount is above 0. "5" without info
    // fails; an empty amount is 0 and passes, as does text that gives NaN.
    return !additionalInfo || !(Number(amount) > 0) || info !== '';
  });

/** Books what the guest has left: money for the drawer, and no sale. */
export const payTips =
  (invoice: Invoice, tips: Tips): ThunkAction<Promise<void>> =>
  async (dispatch, getState) => {
    const payments: InvoicePayment[] = [];
    for (const [id, { amount, info }] of Object.entries(tips)) {
      const paymentAmount = roundMoney(Number.parseFloat(amount));
      // Written as a negation so that NaN, which parseFloat gives for an empty field, is skipped
      // too; `<= 0` would let it through.
      if (!(paymentAmount > 0)) continue;
      const entered = { invoice, invoiceRows: [], amounts: {}, paymentAmount, additionalInfo: info };
      // One after another, before anything is booked: if one fails, neither shifts nor tip
      // payments have been touched.
      const payment = await dispatch(generateInvoicePayment({ ...entered, paymentTypeId: Number(id) }));
      payments.push({ ...payment, paymentTime: actionTime() });
    }
    if (payments.length === 0) return;
    // Read after the awaits, so the booking uses the shifts and waiter of this moment.
    const state = getState();
    const waiter = selectActiveWaiter(state);
    // One record for each payment in each shift: two tips and two shifts give four.
    const records = payments.flatMap(({ paymentSum, paymentType }) =>
      selectShiftsOfSale(state, waiter?.vxUserId).map((shift) =>
        generatePaymentShiftObject(shift, paymentSum, paymentType, false, waiter, state.cashpoint.assigned, true),
      ),
    );
    dispatch(changeShifts(records));
    const { invoiceNo } = invoice;
    const waiterShift = selectWaiterShiftNo(state, waiter?.vxUserId);
    await dispatch(addTipPayments(payments, invoiceNo, waiterShift, selectPosShiftNo(state)));
  };
