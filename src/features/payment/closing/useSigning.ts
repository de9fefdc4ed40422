import { useEffect, useState } from 'react';
import { useDispatch, useSelector } from '@/core/store/hooks';
import { createRunGuard } from '@/core/utils/runGuard';
import { submitInvoice } from '@/features/billing/operations/submitInvoice';
import type { SigningResult } from '@/features/eInvoicing/operations/requestZatcaSignature';
import { isSigned, requestZatcaSignature } from '@/features/eInvoicing/operations/requestZatcaSignature';
import { isDirty } from '@/features/invoice/rules/mergeInvoices';
import { selectInvoiceRows } from '@/features/invoice/selectors';
import type { Invoice } from '@/features/invoice/types';
import { closeBill } from './closeBill';

export interface Signing {
  isRunning: boolean;
  result: SigningResult | null;
  sign: () => Promise<void>;
}

/** The tax office signs only what the back office holds: first the bill goes there, then the signature is asked for. */
export function useSigning(invoice: Invoice, isWanted: boolean, isCurrent: boolean, goOn: () => void): Signing {
  const dispatch = useDispatch();
  const { invoiceNo, invoiceSum, zatcaQr, own } = invoice;
  const rowsCount = useSelector((state) => selectInvoiceRows(state, invoiceNo).length);
  const isOnline = useSelector((state) => state.offline.online);
  const [guard] = useState(createRunGuard);
  const [isRunning, setRunning] = useState(false);
  const [result, setResult] = useState<SigningResult | null>(null);
  const isUnsent = !own.synced || isDirty(invoice);
  const isOnItsWay = own.inQueue || own.fetching;

  const request = async (): Promise<void> => {
    setRunning(true);
    setResult(null);
    const answer = await dispatch(requestZatcaSignature({ invoiceNo, invoiceSum, rowsCount }));
    if (isSigned(answer)) dispatch(closeBill(invoiceNo, { closed: answer.closed, zatcaQr: answer.qrCode }));
    setResult(answer);
    setRunning(false);
    if (isSigned(answer) && !answer.errorMessages && !answer.warningMessages) goOn();
  };
  const sign = async (): Promise<void> => void (await guard.run(request));

  useEffect(() => {
    if (isWanted && !zatcaQr && isUnsent && !isOnItsWay && isOnline) dispatch(submitInvoice(invoiceNo, false, false));
  }, [dispatch, invoiceNo, isWanted, zatcaQr, isUnsent, isOnItsWay, isOnline]);
  // biome-ignore lint/correctness/useExhaustiveDependencies: by itself only once the back office has the bill
  useEffect(() => {
    if (isCurrent && !zatcaQr && !isUnsent && !result) void sign();
  }, [isCurrent, zatcaQr, isUnsent]);
  return { isRunning, result, sign };
}
