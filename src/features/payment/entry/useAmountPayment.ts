import { useState } from 'react';
import { useRunGuard } from '@/components/hooks/useRunGuard';
import { PaymentTypeId } from '@/core/constants/enums';
import { addPosErrorLog } from '@/core/log/appLogger';
import { useSelector } from '@/core/store/hooks';
import { cardOfInvoice } from '@/features/clients/rules/client';
import { getToPaySum } from '@/features/invoice/rules/payments';
import type { Invoice } from '@/features/invoice/types';
import { builtInType } from '@/features/paymentTypes/rules/builtInType';
import { selectPaymentType } from '@/features/paymentTypes/selectors';
import type { PaymentType } from '@/features/paymentTypes/types';
import { amountsOf, sumTaken } from '../rules/amounts';
import { partOf } from '../rules/equalParts';
import { proposedSum } from '../rules/proposedSum';
import { selectMayChangeSum, selectStepOf } from '../selectors';
import type { PaymentAmounts } from '../types';
import type { PaymentEntry } from './PaymentSumInput';
import { useEnteredSum, usePaidBill, usePaymentPage } from './paymentPage';
import { useAskedBill } from './useAskedBill';

/** The sum follows the bill as long as the cashier hasn't typed another one. */
function useSum(proposal: string, isHeld: boolean) {
  const [entered, setEntered] = useEnteredSum(proposal);
  if (!isHeld && entered.proposal !== proposal) {
    setEntered({ text: entered.text === entered.proposal ? proposal : entered.text, proposal });
  }
  return [entered.text, (text: string) => setEntered({ text, proposal: entered.proposal })] as const;
}

const canConfirm = (type: PaymentType, { currentPayment, toPay }: PaymentAmounts, info: string): boolean => {
  const isEnough = currentPayment !== 0 || (type.paymentTypeId === PaymentTypeId.cash && toPay === 0);
  return isEnough && !(type.additionalInfo && info === '');
};

interface AmountPayment {
  entry: PaymentEntry;
  isDisabled: boolean;
  isRunning: boolean;
  confirm: () => Promise<void>;
}

export interface EnteredPayment {
  invoice: Invoice;
  paymentTypeId: number;
  amounts: PaymentAmounts;
  info: string;
  mayChange: boolean;
}

/** Gives whether the payment settles the bill; null while it is still to come, such as from the guest's phone. */
export type BookPayment = (entered: EnteredPayment) => Promise<{ endInvoice: boolean } | null>;

/** A payment by its sum, from the proposal to its place on the bill. Without `book` something is still to be chosen. */
export function useAmountPayment(paymentTypeId: number, book: BookPayment | null): AmountPayment {
  const { invoice } = usePaidBill();
  const { confirmPayment } = usePaymentPage();
  const paymentType = useSelector((state) => selectPaymentType(state, paymentTypeId)) ?? builtInType(paymentTypeId);
  const step = useSelector((state) => selectStepOf(state, paymentTypeId));
  const card = useSelector((state) => cardOfInvoice(state.clientCards.selectedClient, invoice));
  const mayChange = useSelector((state) => selectMayChangeSum(state, invoice, paymentTypeId));
  // Others may have paid a part of the bill. Out of reach nobody can tell, and the load may hang for minutes.
  const isSyncing = useSelector(({ session, offline }) => session.invoicesSyncing && offline.online);
  const { run, isRunning } = useRunGuard();
  // The bill's page takes the payment away next; until then a second press mustn't take the money again.
  const [isBooked, setBooked] = useState(false);
  const [info, setInfo] = useState('');
  const proposal = proposedSum(getToPaySum(invoice, step), paymentTypeId, card);
  const isPaying = isRunning || isBooked;
  const [sum, setSum] = useSum(proposal, isPaying);
  const asked = useAskedBill(invoice, isPaying);
  const taken = sumTaken(asked, Number.parseFloat(sum) || 0, paymentTypeId === PaymentTypeId.cash);
  const amounts = amountsOf(asked, taken, step);

  const pay = async () => {
    try {
      const result = await book?.({ invoice, paymentTypeId, amounts, info, mayChange });
      if (!result) return;
      setBooked(true);
      confirmPayment({ ...amounts, ...result });
    } catch (error) {
      void addPosErrorLog(`Payment with type ${paymentTypeId} on invoice ${invoice.invoiceNo}: ${error}`);
    }
  };
  return {
    entry: {
      paymentType,
      mayChange,
      sum,
      setSum,
      takePart: (share) => setSum(share ? partOf(invoice, share, step) : proposal),
      info,
      setInfo,
      amounts,
    },
    isDisabled: !book || !canConfirm(paymentType, amounts, info) || isSyncing || isBooked,
    isRunning,
    confirm: async () => run(pay),
  };
}
