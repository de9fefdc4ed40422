import { useSelector } from '@/core/store/hooks';
import { roundMoney } from '@/core/utils/numbers';
import type { Invoice } from '@/features/invoice/types';
import { useOpenInvoicesStore } from './preferences';
import type { InvoiceGroups } from './rules/grouping';
import { selectInvoiceGroups, selectListedInvoices } from './selectors';
import type { ListItem } from './types';

interface OpenInvoicesList {
  /** In the order of the list. */
  accessibleInvoices: readonly Invoice[];
  totalInvoices: number;
  totalInvoicesSum: number;
}

/** The open bills that whoever is at the till may see. Draws again with each change to one of them. */
export function useOpenInvoicesList(): OpenInvoicesList {
  const preferences = useOpenInvoicesStore((all) => all);
  const accessibleInvoices = useSelector((state) => selectListedInvoices(state, preferences));
  const sum = accessibleInvoices.reduce((total, { invoiceSum }) => total + invoiceSum, 0);
  return {
    accessibleInvoices,
    totalInvoices: accessibleInvoices.length,
    totalInvoicesSum: roundMoney(sum),
  };
}

const isSameList = (a: readonly ListItem[], b: readonly ListItem[]): boolean =>
  a.length === b.length && a.every((item, index) => item === b[index]);

const isSameGroups = (a: InvoiceGroups, b: InvoiceGroups): boolean =>
  isSameList(a.dineIn, b.dineIn) && isSameList(a.takeAway, b.takeAway);

/** Only their numbers and sections: what changes on a bill draws that bill again, not the list. */
export function useOpenInvoiceGroups(): InvoiceGroups {
  const preferences = useOpenInvoicesStore((all) => all);
  return useSelector((state) => selectInvoiceGroups(state, preferences), isSameGroups);
}
