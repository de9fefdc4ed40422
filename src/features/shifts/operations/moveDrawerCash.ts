/*
 * Books cash put into or taken from the drawer: the typed text becomes an amount, each shift that
 * the waiter's sales count in gets a change with it, and a slip and a log entry follow.
 */
import { PosAction } from '@/core/constants/posActions';
import type { ThunkAction } from '@/core/store/thunk';
import { addLog } from '@/features/logs/actions';
import { composeLog } from '@/features/logs/rules/composeLog';
import { printCashInOutReceipt } from '@/features/printing/operations/cashSlips';
import { selectActiveWaiter } from '@/features/waiter/selectors';
import { cashOf } from '../rules/cashCount';
import { shiftChange } from '../rules/changes';
import { selectShiftsOfSale } from '../selectors';
import { shiftCashIn, shiftCashOut } from './moveCash';

/**
 * The field is the key of the shift record that receives the amount, so both directions can share
 * one path.
 */
const CASH_IN = { move: shiftCashIn, field: 'inputCash', code: PosAction.cashInput, words: 'CASH IN' } as const;
const CASH_OUT = { move: shiftCashOut, field: 'outputCash', code: PosAction.cashOutput, words: 'CASH OUT' } as const;

/** Cash that is put into the drawer, or taken out, between two sales. */
export const moveDrawerCash =
  (isCashIn: boolean, cash: string, comment: string): ThunkAction =>
  (dispatch, getState) => {
    const waiter = selectActiveWaiter(getState());
    const { move, field, code, words } = isCashIn ? CASH_IN : CASH_OUT;
    const { vxUserId = 0, userGid } = waiter ?? {};
    const amount = cashOf(cash);
    // Taking out "20" gives each shift a change with outputCash 20 and inputCash 0, as shiftChange
    // sets to zero what isn't named. An empty text counts as 0.
    const shifts = selectShiftsOfSale(getState(), vxUserId).map((shift) =>
      shiftChange(shift, { vxUserId, userGid: userGid ?? 0, [field]: amount }),
    );
    dispatch(move({ cash, vxUserId, shifts }));
    dispatch(printCashInOutReceipt(isCashIn, amount, waiter, comment));
    dispatch(addLog(composeLog(code, { actionSum: amount, description: `${words}: \t${comment}`, vxUserId })));
  };
