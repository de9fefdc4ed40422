import { PaymentTypeId } from '@/core/constants/enums';
import type { RootState } from '@/core/store/state';
import type { ThunkAction } from '@/core/store/thunk';
import { cardOfInvoice } from '@/features/clients/rules/client';
import { incrementPaymentRowId } from '@/features/counters/operations/rowIds';
import type { Invoice, InvoicePayment, InvoiceRow } from '@/features/invoice/types';
import { paymentFacts } from '@/features/paymentTypes/facts';
import { selectPaymentType } from '@/features/paymentTypes/selectors';
import { selectActiveWaiter } from '@/features/waiter/selectors';
import type { HotelPayment, PaymentAmounts } from '../types';

const LONGEST_GUEST_NAME = 60;

interface NewPayment {
  invoice: Invoice;
  invoiceRows: readonly InvoiceRow[];
  amounts: Partial<PaymentAmounts>;
  paymentAmount: number;
  paymentTypeId: number;
  additionalInfo?: string;
  hotelPayment?: HotelPayment | null;
}

/** The card that pays, as the bill and its receipt name it. */
function payingClient(state: RootState, { invoice, paymentTypeId, hotelPayment }: NewPayment) {
  const none = { clientCardId: null, clientName: '', card: '', cardName: '' };
  if (paymentFacts(paymentTypeId).isClientCard) {
    const selected = cardOfInvoice(state.clientCards.selectedClient, invoice);
    const useType = selected && state.config.clientCardUseTypes.find(({ id }) => id === selected.cardUseType);
    const { clientCardId, clientName } = invoice;
    return { clientCardId, clientName, card: selected?.card ?? '', cardName: useType?.name ?? '' };
  }
  return { ...none, clientName: hotelPayment?.clientName?.slice(0, LONGEST_GUEST_NAME) ?? '' };
}

/** The record that the payment becomes on its bill, with a number of its own. */
export const generateInvoicePayment =
  (payment: NewPayment): ThunkAction<Promise<InvoicePayment>> =>
  async (dispatch, getState) => {
    const { invoice, invoiceRows, amounts, paymentAmount, paymentTypeId, additionalInfo = '', hotelPayment } = payment;
    const rowId = await dispatch(incrementPaymentRowId());
    const state = getState();
    const isCash = paymentTypeId === PaymentTypeId.cash;
    const type = selectPaymentType(state, paymentTypeId);
    const { clientCardId, clientName, card, cardName } = payingClient(state, payment);
    return {
      paymentType: paymentTypeId,
      cashIn: isCash ? (amounts.currentPayment ?? 0) : 0,
      cashOut: isCash ? (amounts.toPayBack ?? 0) : 0,
      vxUserId: selectActiveWaiter(state)?.vxUserId ?? 0,
      posId: state.cashpoint.assigned?.cashpointId ?? 0,
      paymentSum: paymentAmount,
      invoiceNo: invoice.invoiceNo,
      additionalInfo,
      rowId,
      invoiceRowsCount: invoiceRows.length,
      clientCardId,
      clientName,
      card,
      transferClientId: paymentTypeId === PaymentTypeId.bankTransfer ? invoice.transferClientId : null,
      cardName,
      ...(hotelPayment ? { hotelId: hotelPayment.hotelId, room: hotelPayment.room } : {}),
      paymentTypeDto: { paying: type?.paying ?? true, tip: type?.tip ?? false },
    };
  };
