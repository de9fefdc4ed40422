import type { PageChoices, PageDialogs } from '../types';

type Fields = PageChoices & PageDialogs;
type Change = (fields: Partial<Fields> | ((fields: Fields) => Partial<Fields>)) => void;

/** One for each thing on the page that can be chosen or opened. */
export const pageSetters = (set: Change) => ({
  setSelectedClient: (selectedClient: number) => set({ selectedClient }),
  setSelectedMealCourse: (selectedMealCourse: number) => set({ selectedMealCourse }),
  setForcedSalePriceGid: (forcedSalePriceGid: number | null) => set({ forcedSalePriceGid }),
  setSelectedRowId: (selectedRowId: number | null) => set({ selectedRowId }),
  /** Takes the rows that are picked now: a press may come before the last one was drawn. */
  setSelectedRowIds: (change: (picked: readonly number[]) => readonly number[]) =>
    set(({ selectedRowIds }) => ({ selectedRowIds: change(selectedRowIds) })),
  setBulkActionsActive: (isBulkActionsActive: boolean) =>
    set({ isBulkActionsActive, ...(isBulkActionsActive ? {} : { selectedRowIds: [] }) }),
  setPaymentModalOpen: (paymentModalOpen: boolean) => set({ paymentModalOpen }),
  setInvoiceVoidOpen: (invoiceVoidOpen: boolean) => set({ invoiceVoidOpen }),
  setSuperUserLoginModalOpen: (superUserLoginModalOpen: boolean) => set({ superUserLoginModalOpen }),
  setEditTableOpen: (editTableOpen: boolean) => set({ editTableOpen }),
  setAskNewInvoiceTableOpen: (askNewInvoiceTableOpen: boolean) => set({ askNewInvoiceTableOpen }),
  setChooseNextInvoiceModalOpen: (chooseNextInvoiceModalOpen: boolean) => set({ chooseNextInvoiceModalOpen }),
  setInvoiceActionsDrawer: (isInvoiceActionsDrawerOpen: boolean) => set({ isInvoiceActionsDrawerOpen }),
  setSearchDrawerOpen: (isSearchDrawerOpen: boolean) => set({ isSearchDrawerOpen }),
  setProductExtraInfoRequest: (productExtraInfoRequest: PageDialogs['productExtraInfoRequest']) =>
    set({ productExtraInfoRequest }),
  setProductNotFoundBarcode: (productNotFoundBarcode: string | null) => set({ productNotFoundBarcode }),
});

export type PageSetters = ReturnType<typeof pageSetters>;
