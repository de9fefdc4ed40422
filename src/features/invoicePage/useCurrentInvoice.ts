import { useParams } from 'react-router';
import { useSelector } from '@/core/store/hooks';
import { selectInvoice, selectInvoiceRows } from '@/features/invoice/selectors';
import type { Invoice, InvoiceRow } from '@/features/invoice/types';

/** The number of the bill that the page shows. */
export function useInvoiceNo(): number | undefined {
  const { invoiceNo } = useParams();
  return invoiceNo ? Number.parseInt(invoiceNo, 10) : undefined;
}

const changesUnseen: ReadonlySet<string> = new Set<keyof Invoice>(['fetching', 'sent']);

/** Sending a bill changes nothing that its page shows. */
function isSameHead(a: Invoice | undefined, b: Invoice | undefined): boolean {
  if (a === b || !a || !b) return a === b;
  const fields = Object.keys({ ...a, ...b }) as (keyof Invoice)[];
  return fields.every((field) => a[field] === b[field] || changesUnseen.has(field));
}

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
