import { useState } from 'react';
import { useRunGuard } from '@/components/hooks/useRunGuard';
import { PaymentTypeId } from '@/core/constants/enums';
import { addPosErrorLog } from '@/core/log/appLogger';
import { useDispatch, useSelector } from '@/core/store/hooks';
import type { ClientCard } from '@/features/clients/types';
import { getToPaySum } from '@/features/invoice/rules/payments';
import { builtInType } from '@/features/paymentTypes/rules/builtInType';
import { selectPaymentType } from '@/features/paymentTypes/selectors';
import type { PaymentType } from '@/features/paymentTypes/types';
import { processInvoicePayment } from '../operations/processInvoicePayment';
import { amountsOf, sumTaken } from '../rules/amounts';
import { proposedSum } from '../rules/proposedSum';
import { selectMayChangeSum, selectStepOf } from '../selectors';
import type { PaymentAmounts } from '../types';
import type { PaymentEntry } from './PaymentSumInput';
import { usePaidBill, usePaymentPage } from './paymentPage';

/** The sum follows the bill as long as the cashier hasn't typed another one. */
function useEnteredSum(proposal: string, isHeld: boolean) {
  const [entered, setEntered] = useState({ text: proposal, proposal });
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

/** A payment that needs nothing but a sum, from the proposal to its place on the bill. */
export function useAmountPayment(paymentTypeId: number): AmountPayment {
  const dispatch = useDispatch();
  const { invoice } = usePaidBill();
  const { confirmPayment } = usePaymentPage();
  const paymentType = useSelector((state) => selectPaymentType(state, paymentTypeId)) ?? builtInType(paymentTypeId);
  const step = useSelector((state) => selectStepOf(state, paymentTypeId));
  const card = useSelector((state) => state.clientCards.selectedClient) as ClientCard | null;
  const mayChange = useSelector((state) => selectMayChangeSum(state, invoice, paymentTypeId));
  // Others may have paid a part of the bill. Out of reach nobody can tell, and the load may hang for minutes.
  const isSyncing = useSelector(({ session, offline }) => session.invoicesSyncing && offline.online);
  const { run, isRunning } = useRunGuard();
  // The bill's page takes the payment away next; until then a second press mustn't take the money again.
  const [isBooked, setBooked] = useState(false);
  const [info, setInfo] = useState('');
  const proposal = proposedSum(getToPaySum(invoice, step), paymentTypeId, card);
  const [sum, setSum] = useEnteredSum(proposal, isRunning || isBooked);
  const taken = sumTaken(invoice, Number.parseFloat(sum) || 0, paymentTypeId === PaymentTypeId.cash);
  const amounts = amountsOf(invoice, taken, step);

  const book = async () => {
    try {
      const result = await dispatch(processInvoicePayment(invoice, paymentTypeId, amounts, info, mayChange));
      setBooked(true);
      confirmPayment({ ...amounts, ...result });
    } catch (error) {
      void addPosErrorLog(`Payment with type ${paymentTypeId} on invoice ${invoice.invoiceNo}: ${error}`);
    }
  };
  return {
    entry: { paymentType, mayChange, sum, setSum, info, setInfo, amounts },
    isDisabled: !canConfirm(paymentType, amounts, info) || isSyncing || isBooked,
    isRunning,
    confirm: async () => run(book),
  };
}
