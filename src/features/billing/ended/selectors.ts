import type { RootState } from '@/core/store/state';
import { awaitsLogOut, nextLook } from './rules/turns';
import type { EndedBill } from './types';

/**
 * Bills that have ended and have left this till. What was sold and paid here on one that others have ended arrives first, but what is
 * about to leave it doesn't wait: another till may charge that meanwhile.
 */
const billsThatLeft = ({ endedBills: { bills }, invoices }: RootState): [invoiceNo: number, bill: EndedBill][] =>
  Object.entries(bills).flatMap(([key, bill]) => {
    const invoiceNo = Number(key);
    const isStillHere = !bill.end && !bill.leaving?.length && invoices.headers.has(invoiceNo);
    return isStillHere ? [] : [[invoiceNo, bill]];
  });

/** When to look at which of them. */
export const selectLooks = (state: RootState): [invoiceNo: number, time: number][] =>
  billsThatLeft(state).flatMap(([invoiceNo, bill]) => {
    const time = nextLook(bill, state.endedBills.logOutAsked);
    return time === undefined ? [] : [[invoiceNo, time]];
  });

/** How many nobody would look after any more if the till was logged out now. */
export const countBeforeLogOut = (state: RootState): number => {
  const { logOutAsked = Number.POSITIVE_INFINITY } = state.endedBills;
  return billsThatLeft(state).filter(
    ([, { end, ...others }]) => nextLook(others) !== undefined || (!!end && awaitsLogOut(end, logOutAsked)),
  ).length;
};
