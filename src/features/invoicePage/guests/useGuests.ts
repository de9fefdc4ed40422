import { shallowEqual } from 'react-redux';
import { useSelector } from '@/core/store/hooks';
import { getInvoiceClientIds } from '@/features/invoice/rules/rows';
import { selectInvoiceRows } from '@/features/invoice/selectors';
import { useInvoiceNo } from '../useCurrentInvoice';

/** The numbers of the guests who have something on the page's bill. */
export function useGuestsInUse(): readonly number[] {
  const invoiceNo = useInvoiceNo();
  return useSelector((state) => getInvoiceClientIds(selectInvoiceRows(state, invoiceNo)), shallowEqual);
}

/** 1, 2 and so on, up to the last of the given guests. */
export const guestsUpTo = (...guests: number[]): number[] =>
  Array.from({ length: Math.max(0, ...guests) }, (_, at) => at + 1);
