import { useParams } from 'react-router';
import { useSelector } from '@/core/store/hooks';
import type { InvoiceMarks } from '@/features/invoice/rules/marks';
import { selectInvoice, selectInvoiceRows } from '@/features/invoice/selectors';
import type { Invoice, InvoiceRow } from '@/features/invoice/types';

/** The number of the bill that the page shows. */
export function useInvoiceNo(): number | undefined {
  const { invoiceNo } = useParams();
  return invoiceNo ? Number.parseInt(invoiceNo, 10) : undefined;
}

/** Sending a bill changes nothing that its page shows. */
const UNSEEN: ReadonlySet<string> = new Set<keyof Invoice | keyof InvoiceMarks>(['own', 'fetching', 'sent']);

function isSame<R extends object>(a: R, b: R): boolean {
  const fields = Object.keys({ ...a, ...b }) as (keyof R)[];
  return fields.every((field) => a[field] === b[field] || UNSEEN.has(field as string));
}

const isSameHead = (a: Invoice | undefined, b: Invoice | undefined): boolean =>
  a === b || (!!a && !!b && isSame(a, b) && isSame(a.own, b.own));

interface CurrentInvoice {
  invoiceNo: number | undefined;
  invoice: Invoice | undefined;
  invoiceRows: InvoiceRow[];
}

/** The bill on the page. Whoever needs only a field of it selects that, and isn't drawn again for the others. */
export function useCurrentInvoice(): CurrentInvoice {
  const invoiceNo = useInvoiceNo();
  return {
    invoiceNo,
    invoice: useSelector((state) => selectInvoice(state, invoiceNo), isSameHead),
    invoiceRows: useSelector((state) => selectInvoiceRows(state, invoiceNo)),
  };
}
