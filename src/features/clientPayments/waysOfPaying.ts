import { PaymentTypeId } from '@/core/constants/enums';
import { addPosErrorLog } from '@/core/log/appLogger';
import type { RootState } from '@/core/store/state';
import type { ThunkAction } from '@/core/store/thunk';
import { laterCode } from '@/core/utils/laterCode';
import { cardOfInvoice } from '@/features/clients/rules/client';
import { isCRMEnabled } from '@/features/clients/selectors';
import type { ClientCard } from '@/features/clients/types';
import { getClientCardById } from '@/features/crm/operations/findCard';
import { unsentPayments } from '@/features/invoice/rules/payments';
import { selectInvoice } from '@/features/invoice/selectors';
import type { Invoice, InvoicePayment } from '@/features/invoice/types';
import { paymentFacts } from '@/features/paymentTypes/facts';
import type { WayOfPaying } from '@/features/paymentTypes/waysOfPaying';
import { handleBonusPayment, revertBonusPayment } from './bonusMoney';
import { refusalOf } from './rules';

const ClientQuestion = laterCode(async () => (await import('./ClientQuestion')).ClientQuestion);
const CompanyQuestion = laterCode(async () => (await import('./CompanyQuestion')).CompanyQuestion);

/** A payment on its way may be off the card by now or not: the till itself knows best what is left. */
function isAheadOfOffice(state: RootState, invoiceNo: number): boolean {
  const invoice = selectInvoice(state, invoiceNo);
  const card = invoice && cardOfInvoice(state.clientCards.selectedClient, invoice);
  const hasPaid = ({ clientCardId, paymentType }: InvoicePayment) =>
    clientCardId === card?.clientCardId && !!paymentFacts(paymentType).purse;
  return !!card && unsentPayments(invoice).some(hasPaid);
}

/** What the card held when it was read may be spent by now. */
export const readCardAgain =
  (invoice: Pick<Invoice, 'invoiceNo' | 'clientCardId'>): ThunkAction<Promise<unknown>> =>
  async (dispatch, getState) => {
    if (!invoice.clientCardId || isAheadOfOffice(getState(), invoice.invoiceNo)) return;
    await dispatch(getClientCardById(invoice.clientCardId, invoice)).catch((error) =>
      addPosErrorLog(`The balance of the client's card may be old: ${error}`),
    );
  };

/** A card that isn't made for it rests; any other client can still be looked for. */
const withCard = (paymentTypeId: number, isUseless = (_card: ClientCard): boolean => false): WayOfPaying => ({
  typeId: () => paymentTypeId,
  isAtHand: isCRMEnabled,
  rests: (state, invoice) => {
    const card = cardOfInvoice(state.clientCards.selectedClient, invoice);
    const isUnfit = !!card && (isUseless(card) || !!refusalOf(card, paymentTypeId, state.discounts.discounts));
    return !state.offline.online || isUnfit;
  },
  question: (_state, { clientCardId }) => (clientCardId ? undefined : ClientQuestion),
  prepare: readCardAgain,
  // The till may have worked with another client until now, and known nothing of this one's card.
  whyNotNow: (state, invoice) => {
    const card = cardOfInvoice(state.clientCards.selectedClient, invoice);
    return card ? refusalOf(card, paymentTypeId, state.discounts.discounts) : 'labels.clientPayment.noClientCard';
  },
});

/** From an account, by a discount, or with what was collected. */
export const clientPayments: readonly WayOfPaying[] = [
  {
    ...withCard(PaymentTypeId.discountPayCard, ({ clientLoyaltyDiscounts }) => !clientLoyaltyDiscounts?.length),
    view: 'sum',
  },
  { ...withCard(PaymentTypeId.creditCard), view: 'sum' },
  {
    ...withCard(PaymentTypeId.bonusPayment),
    view: 'sum',
    onBooked: handleBonusPayment,
    onTakenBack: revertBonusPayment,
  },
  {
    typeId: () => PaymentTypeId.bankTransfer,
    view: 'sum',
    rests: (_state, { clientCardId, transferClientId }) => !!clientCardId && !transferClientId,
    question: (_state, { transferClientId }) => (transferClientId ? undefined : CompanyQuestion),
    whyNotNow: (_state, { transferClientId }) => (transferClientId ? null : 'labels.clientPayment.noCompany'),
  },
];
