import { useState } from 'react';
import type { ButtonProps } from '@/components/buttons/Button';
import { Button } from '@/components/buttons/Button';
import { ConfirmModal } from '@/components/dialogs/ConfirmModal';
import { ThemedText } from '@/components/text/ThemedText';
import { cx } from '@/components/theme/cx';
import { makeThemedStyles } from '@/components/theme/makeThemedStyles';
import { PaymentTypeId } from '@/core/constants/enums';
import { addPosLog } from '@/core/log/appLogger';
import { useDispatch, useSelector } from '@/core/store/hooks';
import type { RootState } from '@/core/store/state';
import { moneyText } from '@/core/utils/money';
import { selectCashStep } from '@/features/config/selectors';
import { getToPaySum } from '@/features/invoice/rules/payments';
import { selectInvoice, selectInvoiceRows } from '@/features/invoice/selectors';
import { processInvoicePayment } from '@/features/payment/operations/processInvoicePayment';
import { selectTakesPayments } from '@/features/payment/selectors';
import { openCharge } from '@/features/paymentTypes/waysOfPaying';
import { useTranslate } from '@/translations/useTranslate';
import { useInvoicePageContext } from '../pageContext';

const useStyles = makeThemedStyles({
  button: { width: '100%' },
  /** The one button that every guest ends with. */
  large: { height: 68 },
  lines: { flexDirection: 'column', gap: 0 },
});

/** As large as the sum should be read, on a counter or in a hand. */
const labelLook = { medium: { size: 'lg' }, large: { size: '2xl' } } as const;

interface CloseOrPayButtonProps {
  size?: 'medium' | 'large';
}

/** Nothing is left to pay: a payment of nothing ends the bill. */
function useClosing() {
  const dispatch = useDispatch();
  const { invoiceNo, confirmPayment } = useInvoicePageContext((page) => ({
    invoiceNo: page.invoiceNo,
    confirmPayment: page.confirmPayment,
  }));
  const invoice = useSelector((state) => selectInvoice(state, invoiceNo));
  return async (): Promise<void> => {
    if (!invoice) return;
    const amounts = { currentPayment: 0, endInvoice: true, toPay: 0, toPayBack: 0, paid: invoice.paid };
    try {
      await dispatch(processInvoicePayment(invoice, PaymentTypeId.cash, amounts, '', true));
      confirmPayment(amounts);
    } catch (error) {
      void addPosLog(`Invoice ${invoiceNo} was not closed: ${error}`);
    }
  };
}

function CloseButton({ sum, look }: { sum: string; look: Partial<ButtonProps> }) {
  const translate = useTranslate();
  const [isAsking, ask] = useState(false);
  const close = useClosing();
  const takesPayments = useSelector(selectTakesPayments);
  return (
    <>
      <Button
        {...look}
        type="success"
        label={`${translate('labels.closeInvoice')} (${sum})`}
        translateLabel={false}
        disabled={!takesPayments}
        onPress={() => ask(true)}
        testID="close-invoice-button"
      />
      <ConfirmModal
        visible={isAsking}
        size="small"
        title="labels.closeInvoicePrompt"
        onClose={() => ask(false)}
        onSecondaryPress={() => ask(false)}
        secondaryButtonLabel="labels.button.cancel"
        onPrimaryPress={() => {
          ask(false);
          return close();
        }}
        primaryButtonLabel="labels.button.close"
      />
    </>
  );
}

/** Once coins have settled a bill, nobody owes the cents that they were rounded by. */
function selectRest(state: RootState, invoiceNo: number): number {
  const invoice = selectInvoice(state, invoiceNo);
  if (!invoice) return 0;
  return invoice.roundedSum && getToPaySum(invoice, selectCashStep(state)) === 0 ? 0 : getToPaySum(invoice);
}

/** The way to the end of a bill: to its payment, or past it when nothing is left to pay. */
export function CloseOrPayButton({ size = 'medium' }: CloseOrPayButtonProps) {
  const styles = useStyles();
  const translate = useTranslate();
  const { invoiceNo, openPaymentView } = useInvoicePageContext((page) => ({
    invoiceNo: page.invoiceNo,
    openPaymentView: page.openPaymentView,
  }));
  const invoiceSum = useSelector((state) => selectInvoice(state, invoiceNo)?.invoiceSum ?? 0);
  const toPay = useSelector((state) => selectRest(state, invoiceNo));
  /** There is nothing to pay for yet, and nothing to close: the waiter just goes back. */
  const isEmpty = useSelector(
    (state) => selectInvoiceRows(state, invoiceNo).length === 0 && !selectInvoice(state, invoiceNo)?.payments.length,
  );
  const isUnsettled = useSelector((state) => openCharge(state, invoiceNo) !== null);
  const takesPayments = useSelector(selectTakesPayments);
  const sum = moneyText(invoiceSum);
  const rest = moneyText(toPay);
  const style = cx(styles.button, size === 'large' && styles.large);
  const look = { size, style, labelProps: labelLook[size] };
  if (toPay === 0 && !isEmpty && !isUnsettled) return <CloseButton look={look} sum={sum} />;
  return (
    <Button
      {...look}
      label={`${translate('labels.invoice.pay')}  ${rest}`}
      translateLabel={false}
      // Whoever has paid a part isn't asked for the whole again.
      customContentBeforeLabel={
        rest !== sum && (
          <ThemedText size="xs" accent="inherit" lineHeight={1.1}>
            {translate('labels.total')} {sum}
          </ThemedText>
        )
      }
      contentStyle={styles.lines}
      disabled={!takesPayments || isEmpty}
      onPress={() => openPaymentView()}
      testID="to-pay-button"
    />
  );
}
