/*
 * Frames a page that charges a bill to a guest through the back office, and decides whether its
 * children or the reason against them are shown. The bill comes from the payment page, the
 * connection and the running charge from the store, and the sync hook tells whether the bill may
 * be charged yet. The page around it supplies the search, the charge itself and the failures.
 */
import type { ReactNode } from 'react';
import { useSelector } from '@/core/store/hooks';
import { InvoiceSyncNotice } from '@/features/payment/entry/InvoiceSyncNotice';
import { PaymentFrame } from '@/features/payment/entry/PaymentFrame';
import { usePaidBill } from '@/features/payment/entry/paymentPage';
import { useInvoiceSyncBeforePayment } from '@/features/payment/entry/useInvoiceSyncBeforePayment';
import { selectPayment } from '@/features/payment/selectors';
import { Failures, OnlyNote, Waiting } from './Notes';

interface OfficeChargeFrameProps {
  /** Somebody is chosen who can be charged. */
  canCharge: boolean;
  onCharge: () => unknown;
  failures: readonly string[];
  testID: string;
  children: ReactNode;
}

/** Around the search for a guest whom the back office charges: it needs the whole bill first, as it stands here. */
export function OfficeChargeFrame({ canCharge, onCharge, failures, testID, children }: OfficeChargeFrameProps) {
  const { invoice } = usePaidBill();
  const isOnline = useSelector((state) => state.offline.online);
  const isCharging = useSelector((state) => selectPayment(state).roomChargePending);
  const { invoiceSynced, ...sync } = useInvoiceSyncBeforePayment(invoice, true);
  // The order counts: a charge that is under way keeps its spinner even if the connection drops,
  // and without a connection the note comes before the sync notice.
  const content = () => {
    if (isCharging) return <Waiting text="labels.mews.paymentInProgress" />;
    if (!isOnline) return <OnlyNote text="labels.mews.offlineError" />;
    return invoiceSynced ? children : <InvoiceSyncNotice {...sync} />;
  };
  // A charge is booked on the bill while it still counts as pending, so without the second
  // condition this note would replace the spinner just as the charge succeeds.
  if (invoice.payments.length > 0 && !isCharging) return <OnlyNote text="labels.mews.noPartialPayment" />;
  // The button stays in sight whatever the content is, so each state that hides the children has
  // to block it as well.
  const disabled = !canCharge || !isOnline || !invoiceSynced || isCharging;
  return (
    <PaymentFrame
      button={{ onPress: onCharge, disabled, label: 'labels.button.confirm' }}
      isRunning={isCharging}
      notice={<Failures texts={failures} />}
      testID={testID}
    >
      {content()}
    </PaymentFrame>
  );
}
