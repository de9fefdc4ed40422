import { useState } from 'react';
import { Button } from '@/components/buttons/Button';
import { useRunGuard } from '@/components/hooks/useRunGuard';
import { makeThemedStyles } from '@/components/theme/makeThemedStyles';
import { PaymentTypeId } from '@/core/constants/enums';
import { addPosErrorLog } from '@/core/log/appLogger';
import { useDispatch, useSelector } from '@/core/store/hooks';
import type { ClientCard } from '@/features/clients/types';
import { getToPaySum } from '@/features/invoice/rules/payments';
import { processInvoicePayment } from '../operations/processInvoicePayment';
import { amountsOf } from '../rules/amounts';
import { proposedSum } from '../rules/proposedSum';
import { selectMayChangeSum, selectPaymentType, selectStepOf } from '../selectors';
import type { PaymentAmounts, PaymentType } from '../types';
import { PaymentSumInput } from './PaymentSumInput';
import { usePaymentModalFooterAvailable, useRegisterPaymentModalFooter } from './paymentFooter';
import { usePaidBill, usePaymentPage } from './paymentPage';

const useStyles = makeThemedStyles(({ sizing }) => ({
  view: { display: 'flex', flexDirection: 'column', gap: sizing.spacing[40], minHeight: 0 },
  content: { minHeight: 0, overflowY: 'auto' },
  footer: { display: 'flex', flexShrink: 0 },
  /** Pressed more than all the others. */
  confirm: { height: 72 },
}));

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

const asType = (paymentTypeId: number): PaymentType => ({
  paymentTypeId,
  description: '',
  paying: true,
  additionalInfo: false,
  toFiscal: false,
  tip: false,
});

interface PaymentAmountViewProps {
  paymentTypeId: number;
}

/** Takes every payment that needs nothing but a sum. */
export function PaymentAmountView({ paymentTypeId }: PaymentAmountViewProps) {
  const styles = useStyles();
  const dispatch = useDispatch();
  const { invoice } = usePaidBill();
  const { confirmPayment } = usePaymentPage();
  const type = useSelector((state) => selectPaymentType(state, paymentTypeId)) ?? asType(paymentTypeId);
  const step = useSelector((state) => selectStepOf(state, paymentTypeId));
  const card = useSelector((state) => state.clientCards.selectedClient) as ClientCard | null;
  const mayChange = useSelector((state) => selectMayChangeSum(state, invoice, paymentTypeId));
  const isSyncing = useSelector((state) => state.session.invoicesSyncing);
  const hasFooter = usePaymentModalFooterAvailable();
  const { run, isRunning } = useRunGuard();
  // The bill's page takes the payment away next; until then a second press mustn't take the money again.
  const [isBooked, setBooked] = useState(false);
  const [info, setInfo] = useState('');
  const proposal = proposedSum(getToPaySum(invoice, step), paymentTypeId, card);
  const [sum, setSum] = useEnteredSum(proposal, isRunning || isBooked);
  const amounts = amountsOf(invoice, Number.parseFloat(sum) || 0, step);

  const book = async () => {
    try {
      const result = await dispatch(processInvoicePayment(invoice, paymentTypeId, amounts, info, mayChange));
      setBooked(true);
      confirmPayment({ ...amounts, ...result });
    } catch (error) {
      const nothing = `Unknown error during payment with payment type ${paymentTypeId} and invoice ${invoice.invoiceNo}`;
      void addPosErrorLog((error as Error)?.message || nothing);
    }
  };
  const isDisabled = !canConfirm(type, amounts, info) || isSyncing || isBooked;
  const button = {
    onPress: () => run(book),
    disabled: isDisabled,
    label: 'labels.button.confirm',
    testID: isDisabled ? 'confirm-disabled' : 'confirm',
  } as const;
  useRegisterPaymentModalFooter(button);
  return (
    <div className={styles.view} data-testid="commonPaymentView">
      <div className={styles.content}>
        <PaymentSumInput
          paymentType={type}
          mayChange={mayChange}
          sum={sum}
          setSum={setSum}
          info={info}
          setInfo={setInfo}
          amounts={amounts}
        />
      </div>
      {!hasFooter && (
        <footer className={styles.footer}>
          <Button {...button} size="large" maxWidth loading={isRunning} style={styles.confirm} />
        </footer>
      )}
    </div>
  );
}
