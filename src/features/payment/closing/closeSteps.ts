import type { ComponentType } from 'react';
import { PredefinedDineModeId } from '@/core/constants/enums';
import type { RootState } from '@/core/store/state';
import { isAnswered } from '@/features/billing/questions/rules/answers';
import { setting } from '@/features/config/settings';
import { isSigningBlocked, isSigningReady } from '@/features/eInvoicing/rules/certificate';
import type { Invoice } from '@/features/invoice/types';
import { questionsAsked } from '@/features/statistics/rules/questions';
import type { PlainTranslationKey } from '@/translations/key';
import type { PaymentAmounts } from '../types';
import { maySign } from './ending';
import type { ReceiptChoice } from './receiptChoice';
import { DineModeStep } from './screens/DineModeStep';
import { FeatureStep } from './screens/FeatureStep';
import { GiftCardsStep } from './screens/GiftCardsStep';
import { PaymentCompleteView } from './screens/PaymentCompleteView';
import { SalesPersonStep } from './screens/SalesPersonStep';
import { StatisticsStep } from './screens/StatisticsStep';
import { TipStep } from './screens/TipStep';
import { NotOnboardedStep, ZatcaStep } from './screens/ZatcaStep';
import { areTipsComplete, selectTipTypes } from './tips';
import type { CloseAnswers } from './types';
import { usableDineModes } from './usableDineModes';
import type { CloseDialog } from './useCloseDialog';
import type { GiftCardNumbering } from './useGiftCards';
import type { Signing } from './useSigning';

export interface CloseStepProps {
  invoice: Invoice;
  amounts: PaymentAmounts;
  dialog: CloseDialog;
  giftCards: GiftCardNumbering;
  signing: Signing;
  /** Codes for the guest's later visits are being made. */
  isEarning: boolean;
  goOn: () => void;
  /** Not from the first step. */
  goBack?: () => void;
}

export interface CloseStep {
  key: string;
  title: PlainTranslationKey;
  View: ComponentType<CloseStepProps>;
  isWanted: (state: RootState, closing: Closing) => boolean;
  /** The dialog goes on only then. */
  isAnswered?: (state: RootState, answers: CloseAnswers, invoice: Invoice) => boolean;
}

export interface Closing {
  invoice: Invoice;
  amounts: PaymentAmounts;
  receipt: ReceiptChoice;
  isEarning: boolean;
  /** How many gift cards were sold. */
  sold: number;
  /** Fields of the bill as the cashier has answered so far. */
  answered: Partial<Invoice>;
}

const afterSale = ({ statistics }: RootState) => questionsAsked(statistics.enabledConfigs, 'after');

/** What is asked before the bill ends, in this order. */
const questions: readonly CloseStep[] = [
  {
    key: 'tip',
    title: 'labels.payment.tip',
    View: TipStep,
    isWanted: (state) => selectTipTypes(state).length > 0,
    isAnswered: (state, { tips }) => areTipsComplete(selectTipTypes(state), tips),
  },
  {
    key: 'statistics',
    title: 'labels.statistics.title',
    View: StatisticsStep,
    isWanted: (state, { invoice }) =>
      invoice.invoiceDineMode !== PredefinedDineModeId.takeAway && afterSale(state).length > 0,
    isAnswered: (state, { statistics }) => afterSale(state).every((question) => isAnswered(question, statistics)),
  },
  {
    key: 'salesPerson',
    title: 'labels.salesPerson.title',
    View: SalesPersonStep,
    isWanted: (state) => setting(state, 'askSalesPersonOnClose'),
    isAnswered: (_state, { salesPerson, isSalesPersonAwaited }) => salesPerson !== null && !isSalesPersonAwaited,
  },
  {
    key: 'feature',
    title: 'labels.invoiceFeature',
    View: FeatureStep,
    isWanted: (state) => setting(state, 'askFeature'),
    // Without a word on it the bill stays open, which may be what is wanted.
    isAnswered(state, { header }, invoice) {
      const { isOn, minLength } = setting(state, 'featureMandatory');
      const { length } = (header.feature ?? invoice.feature ?? '').trim();
      return !isOn || length === 0 || length >= minLength;
    },
  },
  {
    key: 'dineModes',
    title: 'labels.dineMode',
    View: DineModeStep,
    isWanted: (state) => setting(state, 'askDineMode') && usableDineModes(state).length > 0,
  },
  {
    key: 'voucherSale',
    title: 'labels.voucher.title',
    View: GiftCardsStep,
    isWanted: (_state, { sold }) => sold > 0,
  },
  {
    key: 'zatca',
    title: 'labels.zatca.zatca',
    View: ZatcaStep,
    isWanted: (state, { invoice, answered }) =>
      isSigningReady(state.cashpoint.zatca) && maySign(state, { ...invoice, ...answered }),
  },
];

const notOnboarded: CloseStep = {
  key: 'zatcaNotOnboarded',
  title: 'labels.zatca.posNotOnboarded',
  View: NotOnboardedStep,
  isWanted: ({ cashpoint }) => isSigningBlocked(cashpoint.zatca),
};

/** There is something to say about the payment, or to choose for the receipt. */
function hasSummary(state: RootState, { amounts, receipt, isEarning }: Closing): boolean {
  const isPrinterOpen = receipt.isAutomatic && receipt.printers.length > 0;
  const hasDelivery = setting(state, 'enableInvoiceToEmail') || setting(state, 'enableInvoiceToPdf');
  return isEarning || amounts.toPayBack !== 0 || receipt.isOffered || isPrinterOpen || hasDelivery;
}

const generic: CloseStep = {
  key: 'generic',
  title: 'labels.closeInvoice',
  View: PaymentCompleteView,
  isWanted: hasSummary,
};

export function closeSteps(state: RootState, closing: Closing): CloseStep[] {
  if (notOnboarded.isWanted(state, closing)) return [notOnboarded];
  const asked = questions.filter(({ isWanted }) => isWanted(state, closing));
  // The signature is no longer asked for when another till puts a coffee on the bill: the dialog must still have an end.
  const isSigning = isSigningReady(state.cashpoint.zatca);
  return asked.length > 0 || isSigning || generic.isWanted(state, closing) ? [...asked, generic] : [];
}
