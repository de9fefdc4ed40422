import { actionTime } from '@/core/utils/timeStamps';
import type { ShiftRecord } from '../types';

/** What the back office is told of a change to the shift: `fields` holds what it adds, and nothing else counts. */
export const shiftChange = (shift: ShiftRecord, fields: Partial<ShiftRecord>): ShiftRecord => ({
  shiftNo: shift.shiftNo,
  currency: shift.currency,
  vxUserId: shift.vxUserId,
  userGid: shift.userGid,
  cashpointId: shift.cashpointId,
  salepointId: shift.salepointId,
  isPosShift: shift.isPosShift,
  opened: shift.opened,
  closed: null,
  invoices: 0,
  sale: 0,
  inputCash: 0,
  outputCash: 0,
  userCash: 0,
  loadingWithCash: 0,
  loadingWithBankcard: 0,
  loadingWithX: 0,
  actionTime: actionTime(),
  shiftPayments: [],
  ...fields,
});
