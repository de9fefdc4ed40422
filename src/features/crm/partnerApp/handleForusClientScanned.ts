import { apiError } from '@/core/api/errors';
import { askFor } from '@/core/api/fetchData';
import { DISCOUNT_DECIMALS } from '@/core/constants/formats';
import { PosAction } from '@/core/constants/posActions';
import type { ThunkAction } from '@/core/store/thunk';
import type { LocalisedText } from '@/core/utils/apiTexts';
import { getApiErrorMessage } from '@/core/utils/apiTexts';
import { precisionRound } from '@/core/utils/numbers';
import { changeInvoice } from '@/features/billing/operations/changeInvoice';
import { putDiscountOnBill, takeTypedDiscountOff } from '@/features/billing/operations/manualDiscounts';
import { selectInvoiceRows } from '@/features/invoice/selectors';
import type { Invoice } from '@/features/invoice/types';
import { addLog } from '@/features/logs/actions';
import { composeLog } from '@/features/logs/rules/composeLog';
import { selectActiveWaiter } from '@/features/waiter/selectors';
import { billForClient } from '../operations/mayJoin';
import { holdsFor, isUsableForPartner, partnerPercentage } from './partnerDiscount';

/** What the partner gives the guest who has the code. */
interface PartnerOffer {
  discountId?: number | null;
  /** In percent. */
  discount?: number | null;
}

const validate =
  (paymentReference: string): ThunkAction<Promise<PartnerOffer | false | null>> =>
  async (_dispatch, getState) => {
    try {
      return await askFor<PartnerOffer | false>('Forus/ValidatePaymentReference', {
        paymentReference,
      });
    } catch (error) {
      const texts = apiError(error)?.response?.data?.error?.messages as LocalisedText[] | undefined;
      throw texts
        ? new Error(getApiErrorMessage(texts, selectActiveWaiter(getState())?.languageCode ?? undefined))
        : error;
    }
  };

/**
 * Gives a bill the discount of the partner's guest whose code was read. False when there is nothing to give. Rejects with
 * the partner's own words, or with `RefusedClient` where the user knows why the bill takes none.
 */
export const handleForusClientScanned =
  (code: string, { invoiceNo }: Pick<Invoice, 'invoiceNo'>): ThunkAction<Promise<boolean>> =>
  async (dispatch, getState) => {
    dispatch(billForClient(invoiceNo));
    const offer = await dispatch(validate(code));
    if (!offer) return false;
    // The guest may have begun to pay meanwhile.
    dispatch(billForClient(invoiceNo));
    dispatch(changeInvoice({ externalCrmId: code }, invoiceNo));
    const discount = getState().discounts.discounts.find(({ discountId }) => discountId === offer.discountId);
    if (!discount || !offer.discount || !isUsableForPartner(discount)) return false;
    if (!holdsFor(discount, selectInvoiceRows(getState(), invoiceNo))) return false;

    const { discountId } = discount;
    dispatch(takeTypedDiscountOff(invoiceNo));
    const remaining = precisionRound(100 - partnerPercentage(offer.discount, discount), DISCOUNT_DECIMALS);
    dispatch(putDiscountOnBill(invoiceNo, discountId, remaining));
    const description = `Forus discount: ${offer.discount}% (${discountId})`;
    dispatch(addLog(composeLog(PosAction.discount, { description, invoice: invoiceNo, quantity: discountId })));
    return true;
  };
