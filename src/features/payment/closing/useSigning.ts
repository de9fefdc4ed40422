import { useEffect, useState } from 'react';
import { store } from '@/core/store/holder';
import { useDispatch, useSelector } from '@/core/store/hooks';
import { createRunGuard } from '@/core/utils/runGuard';
import { submitInvoice } from '@/features/billing/operations/submitInvoice';
import type { SigningResult } from '@/features/eInvoicing/operations/requestZatcaSignature';
import { isSigned } from '@/features/eInvoicing/operations/requestZatcaSignature';
import { isDirty } from '@/features/invoice/rules/mergeInvoices';
import { selectInvoice } from '@/features/invoice/selectors';
import type { Invoice } from '@/features/invoice/types';
import { closeBill } from './closeBill';
import { signBill } from './signBill';

export interface Signing {
  isRunning: boolean;
  result: SigningResult | null;
  sign: () => Promise<void>;
}

const isUnsent = (invoice: Invoice): boolean => !invoice.own.synced || isDirty(invoice);

/**
 * The tax office signs only what the back office holds: first the bill goes there with what was `answered` in the dialog,
 * then the signature is asked for, which ends it.
 */
export function useSigning(
  invoice: Invoice,
  answered: Partial<Invoice>,
  isWanted: boolean,
  isCurrent: boolean,
  goOn: () => void,
): Signing {
  const dispatch = useDispatch();
  const { invoiceNo, zatcaQr, own } = invoice;
  const isOnline = useSelector((state) => state.offline.online);
  const [guard] = useState(createRunGuard);
  const [isRunning, setRunning] = useState(false);
  const [result, setResult] = useState<SigningResult | null>(null);
  const isWaiting = isUnsent(invoice);
  const isOnItsWay = own.inQueue || own.fetching;

  const request = async (): Promise<void> => {
    setRunning(true);
    setResult(null);
    const answer = await dispatch(signBill(invoiceNo));
    setResult(answer);
    setRunning(false);
    if (isSigned(answer) && !answer.errorMessages && !answer.warningMessages) goOn();
  };
  const sign = async (): Promise<void> => void (await guard.run(request));

  // biome-ignore lint/correctness/useExhaustiveDependencies: nothing can be answered any more while this step is open
  useEffect(() => {
    if (isCurrent && !zatcaQr) dispatch(closeBill(invoiceNo, answered));
  }, [isCurrent]);
  useEffect(() => {
    if (isWanted && !zatcaQr && isWaiting && !isOnItsWay && isOnline) dispatch(submitInvoice(invoiceNo));
  }, [dispatch, invoiceNo, isWanted, zatcaQr, isWaiting, isOnItsWay, isOnline]);
  // biome-ignore lint/correctness/useExhaustiveDependencies: by itself only once the back office has the bill
  useEffect(() => {
    // The answers may have been written a moment ago.
    const isThere = !isUnsent(selectInvoice(store.getState(), invoiceNo) ?? invoice);
    if (isCurrent && !zatcaQr && !isWaiting && isThere && !result) void sign();
  }, [isCurrent, zatcaQr, isWaiting]);
  return { isRunning, result, sign };
}
