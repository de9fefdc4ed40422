import { useEffect } from 'react';
import { useDispatch, useSelector } from '@/core/store/hooks';
import { selectInvoice } from '@/features/invoice/selectors';
import { settleByCopy } from './operations/settleCharges';

/** For the page of a bill: the back office's copy may bring a payment whose answer was lost, and the bill goes on from there. */
export function useLateCharge(invoiceNo: number): void {
  const dispatch = useDispatch();
  const payments = useSelector((state) => selectInvoice(state, invoiceNo)?.payments);
  const isOpen = useSelector(({ gifto }) => !!gifto.unconfirmedAttempts[invoiceNo]);
  // biome-ignore lint/correctness/useExhaustiveDependencies: the payments are what may have brought it
  useEffect(() => {
    if (isOpen) dispatch(settleByCopy(invoiceNo));
  }, [dispatch, invoiceNo, isOpen, payments]);
}
