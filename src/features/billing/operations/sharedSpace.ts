declare module '@/core/store/actions' {
  interface Actions {
    /** Queues the hand-over of a bill. */
    'Invoice/SEND_INVOICE_TO_SHARED_SPACE_REQUEST': object;
  }
}

/** Hands a bill over to the cashpoints of another shared space; `body` says which bill, and to whom. */
export const sendInvoiceToSharedSpace = (body: unknown) => {
  const effect = { url: 'Invoices/SendToCashPoint', method: 'POST', body };
  return { type: 'Invoice/SEND_INVOICE_TO_SHARED_SPACE_REQUEST', meta: { offline: { effect } } } as const;
};
