/*
 * Ties an Opera reservation to the common room charge: prepare checks the bill and makes the
 * record, ask sends the request through askOffice. Only the bill's number goes out, without rows
 * or a sum, so the check that the office has the same bill carries the whole charge.
 */
import type { ThunkAction } from '@/core/store/thunk';
import { getToPaySum } from '@/features/invoice/rules/payments';
import type { Invoice } from '@/features/invoice/types';
import { selectActiveWaiter } from '@/features/waiter/selectors';
import type { RoomChargeFailure } from '../operations/answers';
import { askOffice, checkOfficeCopy } from '../operations/askOffice';
import { chargeRoom } from '../operations/chargeRoom';
import type { OfficeCharge } from '../types';
import type { OperaReservation } from './api';
import { postOperaCharges } from './api';

/** Puts a bill on a reservation in Opera. */
export const chargeOperaReservation = (
  seen: Invoice,
  { reservationId, roomId, guestName }: OperaReservation,
): ThunkAction<Promise<RoomChargeFailure | null>> =>
  chargeRoom<OfficeCharge>({
    seen,
    prepare: (invoice) => async (_dispatch, getState) => {
      // Throws before a record is made. As prepare is async, the caller gets a rejected promise.
      checkOfficeCopy(getState(), invoice);
      // Rounded because 100 * 19.99 gives 1998.9999999999998, and the record needs 1999.
      const amountCents = Math.round(100 * getToPaySum(invoice));
      return { system: 'opera', room: roomId, guestName, amountCents, sentAt: Date.now() };
    },
    ask:
      (charge, { invoiceNo }) =>
      (dispatch, getState) => {
        // Read when the charge is sent; 0 goes when no waiter is active or the waiter has no such
        // id.
        const vxUserId = selectActiveWaiter(getState())?.vxUserId ?? 0;
        const order = { invoiceNo, vxUserId, reservationId, clientName: guestName, roomNumber: roomId };
        return dispatch(askOffice(invoiceNo, charge, (signal) => postOperaCharges(order, signal)));
      },
  });
