/*
 * Ties a Mews guest to the common room charge: prepare checks the bill and makes the record of the
 * charge, ask builds the order and sends it through askOffice. Both read the state when they are
 * dispatched, not when the guest was chosen.
 */
import type { ThunkAction } from '@/core/store/thunk';
import { getToPaySum } from '@/features/invoice/rules/payments';
import { selectInvoiceRows } from '@/features/invoice/selectors';
import type { Invoice } from '@/features/invoice/types';
import type { RoomChargeFailure } from '../operations/answers';
import { askOffice, checkOfficeCopy } from '../operations/askOffice';
import { chargeRoom } from '../operations/chargeRoom';
import type { OfficeCharge } from '../types';
import { registerMewsPayment } from './api';
import { getMewsCustomerName, orderItem } from './rules';
import type { MewsGuest, MewsRoom } from './types';

/** Puts a bill on a guest's account in Mews. */
export const chargeMewsGuest = (
  seen: Invoice,
  guest: MewsGuest,
  room: MewsRoom | undefined,
): ThunkAction<Promise<RoomChargeFailure | null>> =>
  chargeRoom<OfficeCharge>({
    seen,
    prepare: (invoice) => async (_dispatch, getState) => {
      // Must stay ahead of the record: it throws when the till is offline, the bill isn't in sync
      // or it already has payments, and then no record is made.
      checkOfficeCopy(getState(), invoice);
      return {
        system: 'mews',
        room: room?.name ?? '',
        guestName: getMewsCustomerName(guest),
        amountCents: Math.round(100 * getToPaySum(invoice)),
        sentAt: Date.now(),
      };
    },
    ask:
      (charge, { invoiceNo, invoiceSum }) =>
      (dispatch, getState) => {
        // A product that isn't in the state comes out undefined here; orderItem then uses a
        // general name for it.
        const { products } = getState().products;
        const order = {
          invoiceNo,
          sum: invoiceSum,
          customerId: guest.id,
          clientName: charge.guestName,
          resourceId: room?.id,
          roomNumber: room?.name,
          items: selectInvoiceRows(getState(), invoiceNo).map((row) => orderItem(row, products[row.productId])),
        };
        // The signal comes from askOffice, which sets the time limit and looks for the payment on
        // the office's copy when no clear answer comes.
        return dispatch(askOffice(invoiceNo, charge, (signal) => registerMewsPayment(order, signal)));
      },
  });
