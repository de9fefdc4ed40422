/*
 * Keeps the bills picked for merging in a small zustand store and passes it, with two callbacks of
 * the page, down through a React context. A selection begins with one bill in startSelection,
 * changes through toggleSelected and is emptied by endSelection. Components read it with
 * useSelection, while the three functions work outside React too.
 */
import { createContext, useContext } from 'react';
import { useStore } from 'zustand';
import type { StoreApi } from 'zustand/vanilla';
import { createStore } from 'zustand/vanilla';

/** Bills that are about to become one. */
interface Selection {
  isSelecting: boolean;
  selected: readonly number[];
}

export type SelectionStore = StoreApi<Selection>;

/**
 * This one record can serve every store and every reset, because changes put new records and
 * arrays in place and never write into it.
 */
const nothing: Selection = { isSelecting: false, selected: [] };

export const createSelection = (): SelectionStore => createStore<Selection>(() => nothing);

export const startSelection = (selection: SelectionStore, invoiceNo: number): void =>
  selection.setState({ isSelecting: true, selected: [invoiceNo] });

/**
 * setState merges, so isSelecting stays as it was: toggling 7 in [7] leaves an empty list that is
 * still selecting. A new number goes to the end, so [7] and then 4 gives [7, 4].
 */
export const toggleSelected = (selection: SelectionStore, invoiceNo: number): void =>
  selection.setState(({ selected }) => ({
    selected: selected.includes(invoiceNo) ? selected.filter((each) => each !== invoiceNo) : [...selected, invoiceNo],
  }));

export const endSelection = (selection: SelectionStore): void => selection.setState(nothing);

export interface OpenInvoicesPage {
  selection: SelectionStore;
  openInvoice: (invoiceNo: number) => void;
  openStatistics: (invoiceNo: number) => void;
}

/**
 * Cards outside a provider get this record: their callbacks do nothing, and they share one
 * selection.
 */
const noPage: OpenInvoicesPage = { selection: createSelection(), openInvoice: () => {}, openStatistics: () => {} };

/** What the cards ask of the screen that they stand on; always the same record, so that none is drawn again for it. */
export const OpenInvoicesPageContext = createContext(noPage);

export const useOpenInvoicesPage = (): OpenInvoicesPage => useContext(OpenInvoicesPageContext);

/**
 * The selector should pick a value that is there already; one that builds a new array each time
 * counts as changed at every update.
 */
export const useSelection = <R>(selector: (selection: Selection) => R): R =>
  useStore(useOpenInvoicesPage().selection, selector);
