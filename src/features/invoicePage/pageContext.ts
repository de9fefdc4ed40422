import { createContext, useContext } from 'react';
import type { StoreApi } from 'zustand';
import { useStore } from 'zustand';
import { useShallow } from 'zustand/shallow';
import type { InvoicePageState } from './types';

export type InvoicePageStore = StoreApi<InvoicePageState>;

/** Always the same store as long as the page shows the same bill: its parts are drawn again only for what they pick. */
export const InvoicePageContext = createContext<InvoicePageStore | null>(null);

export function useInvoicePageStore(): InvoicePageStore {
  const page = useContext(InvoicePageContext);
  if (!page) throw new Error("This is a part of a bill's page and must stand on one");
  return page;
}

/** What a part of the page needs to know of it. */
export const useInvoicePageContext = <Picked>(pick: (page: InvoicePageState) => Picked): Picked =>
  useStore(useInvoicePageStore(), useShallow(pick));
