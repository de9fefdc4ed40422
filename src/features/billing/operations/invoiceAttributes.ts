import { sendData } from '@/core/api/fetchData';
import type { ThunkAction } from '@/core/store/thunk';
import type { SalesPerson } from '@/features/invoice/types';

/** A value that the back office keeps of a bill beside its head. */
export interface InvoiceAttribute {
  attributeCode: string;
  intValue?: number | null;
  textValue?: string | null;
}

declare module '@/core/store/actions' {
  interface Actions {
    SET_INVOICE_ATTRIBUTES: object;
  }
}

export const SALES_PERSON_ATTRIBUTE_CODE = 'sales_person';
const LONGEST_NAME = 250;

export const composeSalesPersonName = (firstName?: string | null, lastName?: string | null): string =>
  `${firstName ?? ''} ${lastName ?? ''}`.trim().slice(0, LONGEST_NAME);

export const composeSalesPersonAttribute = ({ vxUserId, name }: SalesPerson): InvoiceAttribute => ({
  attributeCode: SALES_PERSON_ATTRIBUTE_CODE,
  intValue: vxUserId,
  textValue: name,
});

/** Queued: it reaches the back office behind the bill itself. */
export function setInvoiceAttributes(invoiceNo: number, vxUserId: number, attributes: readonly InvoiceAttribute[]) {
  const effect = { method: 'POST', url: 'Attributes/Invoice', body: { invoiceNo, vxUserId, attributes } };
  return { type: 'SET_INVOICE_ATTRIBUTES', meta: { offline: { effect } } } as const;
}

/** Nothing when the back office can't say. */
export const getInvoiceAttributes =
  (invoiceNo: number, attributeCodes: readonly string[]): ThunkAction<Promise<InvoiceAttribute[]>> =>
  async () => {
    try {
      return (await sendData('post', 'Attributes/Invoice/Get', { invoiceNo, attributeCodes })) ?? [];
    } catch {
      return [];
    }
  };
