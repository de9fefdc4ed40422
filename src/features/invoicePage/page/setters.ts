import type { DialogName, InvoiceDialogs, OpenDialog, PageChoices, PageLayers } from '../types';

type Fields = PageChoices & PageLayers;
type Change = (fields: Partial<Fields> | ((fields: Fields) => Partial<Fields>)) => void;

const without = (dialogs: readonly OpenDialog[], closed: DialogName): readonly OpenDialog[] =>
  dialogs.filter(({ name }) => name !== closed);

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
  /** `openDialog('productNotFound', { barcode })`. */
  openDialog: <Name extends DialogName>(
    name: Name,
    ...given: keyof InvoiceDialogs[Name] extends never ? [] : [InvoiceDialogs[Name]]
  ) => {
    const opened = { name, told: given[0] ?? {} } as OpenDialog;
    set(({ dialogs }) => ({ dialogs: [...without(dialogs, name), opened] }));
  },
  closeDialog: (name: DialogName) => set(({ dialogs }) => ({ dialogs: without(dialogs, name) })),
  setInvoiceActionsDrawer: (isInvoiceActionsDrawerOpen: boolean) => set({ isInvoiceActionsDrawerOpen }),
  setSearchDrawerOpen: (isSearchDrawerOpen: boolean) => set({ isSearchDrawerOpen }),
});

export type PageSetters = ReturnType<typeof pageSetters>;
