import { addPosErrorLog } from '@/core/log/appLogger';
import { perStore } from '@/core/store/holder';
import type { ThunkAction } from '@/core/store/thunk';
import { clearToaster, showToaster } from '@/core/toaster/toaster';
import type { ToasterType } from '@/core/toaster/types';
import { setting } from '@/features/config/settings';
import { selectCurrentUser } from '@/features/waiter/selectors';
import type { PlainTranslationKey } from '@/translations/key';
import { groupsOfTicket, refusalOfTicket } from '../rules/tickets';
import type { IssuedVoucher } from '../types';
import { addVoucherValidationInvoice } from './addVoucherValidationInvoice';
import { loadVoucherDataByNo } from './readVoucher';

export interface CheckedTicket {
  /** Missing when there is no such ticket. */
  ticket: IssuedVoucher | null;
  refusal: PlainTranslationKey | null;
  /** It was used just now. */
  isUsed: boolean;
}

const told = perStore(() => ({ toast: '' }));

/** Says what became of a ticket, until the next one is looked up: it would stand over that one. */
export function tellOfTicket(text: PlainTranslationKey, type: ToasterType): void {
  told().toast = showToaster(text, { type });
}

/** Lets somebody in. */
export const letInWith =
  (ticket: IssuedVoucher): ThunkAction<Promise<CheckedTicket>> =>
  async (dispatch, getState) => {
    const state = getState();
    const { vxUserId } = selectCurrentUser(state).currentUser;
    const voucherProduct = state.products.products[ticket.productId ?? 0];
    const modifiersByIds = groupsOfTicket(ticket, state.products);
    try {
      await dispatch(addVoucherValidationInvoice({ voucher: ticket, voucherProduct, vxUserId, modifiersByIds }));
      return { ticket, refusal: null, isUsed: true };
    } catch (error) {
      void addPosErrorLog(`The ticket ${ticket.voucherNo} was not used: ${error}`);
      return { ticket, refusal: 'labels.voucher.invError', isUsed: false };
    }
  };

/** Looks a ticket up, and with `isScanned` uses it at once if it is good. Nothing when it couldn't be looked up. */
export const checkTicket =
  (voucherNo: string, isScanned: boolean): ThunkAction<Promise<CheckedTicket | null>> =>
  async (dispatch, getState) => {
    dispatch(clearToaster(told().toast));
    if (!voucherNo.startsWith(setting(getState(), 'voucherPrefix'))) {
      tellOfTicket('labels.voucher.prefixErr', 'danger');
      return null;
    }
    try {
      const ticket = await dispatch(loadVoucherDataByNo(voucherNo));
      const refusal = refusalOfTicket(ticket, getState().products);
      return ticket && !refusal && isScanned ? await dispatch(letInWith(ticket)) : { ticket, refusal, isUsed: false };
    } catch (error) {
      void addPosErrorLog(`A ticket was not looked up: ${error}`);
      tellOfTicket('labels.voucher.networkErr', 'danger');
      return null;
    }
  };
