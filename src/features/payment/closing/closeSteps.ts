import type { ComponentType } from 'react';
import type { RootState } from '@/core/store/state';
import { setting } from '@/features/config/settings';
import type { Invoice } from '@/features/invoice/types';
import type { PlainTranslationKey } from '@/translations/key';
import type { PaymentAmounts } from '../types';
import type { ReceiptChoice } from './receiptChoice';
import { DineModeStep } from './screens/DineModeStep';
import { PaymentCompleteView } from './screens/PaymentCompleteView';
import { usableDineModes } from './usableDineModes';
import type { CloseDialog } from './useCloseDialog';

export interface CloseStepProps {
  invoice: Invoice;
  amounts: PaymentAmounts;
  dialog: CloseDialog;
  /** Codes for the guest's later visits are being made. */
  isEarning: boolean;
}

export interface CloseStep {
  key: string;
  title: PlainTranslationKey;
  View: ComponentType<CloseStepProps>;
}

const dineModes: CloseStep = { key: 'dineModes', title: 'labels.dineMode', View: DineModeStep };
const generic: CloseStep = { key: 'generic', title: 'labels.closeInvoice', View: PaymentCompleteView };

const asksDineMode = (state: RootState): boolean => setting(state, 'askDineMode') && usableDineModes(state).length > 0;

/** There is something to say about the payment, or to choose for the receipt. */
function hasSummary(state: RootState, { toPayBack }: PaymentAmounts, receipt: ReceiptChoice): boolean {
  const isPrinterOpen = receipt.isAutomatic && receipt.printers.length > 0;
  const hasDelivery = setting(state, 'enableInvoiceToEmail') || setting(state, 'enableInvoiceToPdf');
  return toPayBack !== 0 || receipt.isOffered || isPrinterOpen || hasDelivery;
}

/** What is asked before the bill ends, in this order. A payment that leaves something to pay asks nothing. */
export function closeSteps(
  state: RootState,
  amounts: PaymentAmounts,
  receipt: ReceiptChoice,
  isEarning: boolean,
): CloseStep[] {
  if (!amounts.endInvoice) return [];
  const questions = asksDineMode(state) ? [dineModes] : [];
  return questions.length > 0 || isEarning || hasSummary(state, amounts, receipt) ? [...questions, generic] : [];
}
