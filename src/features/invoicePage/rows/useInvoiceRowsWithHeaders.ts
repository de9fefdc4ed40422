import { useMemo } from 'react';
import { useSelector } from '@/core/store/hooks';
import { sortRowsByAddedTimeAndMasterRow } from '@/features/invoice/rules/rows';
import { selectInvoiceRows } from '@/features/invoice/selectors';
import { selectHasGuestNumbers } from '../guests/selectors';
import { useInvoiceNo } from '../useCurrentInvoice';
import type { ListEntry } from './rules/rowEntries';
import { getRowsWithHeaders } from './rules/rowEntries';

/** The page's bill as its list shows it. A service charge that is shown as a tax has no row there. */
export function useInvoiceRowsWithHeaders(disableHeaders = false, currentGuest = 0): readonly ListEntry[] {
  const invoiceNo = useInvoiceNo();
  const rows = useSelector((state) => selectInvoiceRows(state, invoiceNo));
  const serviceCharge = useSelector((state) => state.config.serviceCharge);
  const decimals = useSelector((state) => state.config.salePricePrecision);
  const hasGuestNumbers = useSelector(selectHasGuestNumbers);
  const byGuest = hasGuestNumbers && !disableHeaders;
  return useMemo(() => {
    const sorted = sortRowsByAddedTimeAndMasterRow(rows, serviceCharge, false);
    return getRowsWithHeaders(sorted, { byGuest, decimals, currentGuest });
  }, [rows, serviceCharge, decimals, byGuest, currentGuest]);
}
