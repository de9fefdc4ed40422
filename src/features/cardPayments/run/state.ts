import { useStore } from 'zustand';
import { createStore } from 'zustand/vanilla';
import { perStore } from '@/core/store/holder';
import type { PendingRecord } from '../types';

/** Did the money move? Nobody but the cashier can tell. */
export interface MoneyQuestion {
  pending: PendingRecord;
  answer: (hasMoved: boolean) => void;
}

/** The terminal has given a receipt for the guest, who may want it or not. */
export interface PaperQuestion {
  answer: (isWanted: boolean) => void;
}

/** What a terminal is doing for this till, for whatever screen is open. */
export interface CardRun {
  /** The bill that it is for; null at rest. */
  invoiceNo: number | null;
  /** What the guest's card is charged, with the tip; null while nobody is to pay. */
  total: number | null;
  /** What happens is about an earlier payment, which has to be settled first. */
  isEarlier: boolean;
  /** A terminal works on something, or is asked about it. */
  isAtTerminal: boolean;
  /** The terminal's own words, or a translation's key. */
  status: string;
  /** What the cancel button does; null while nothing can be stopped. */
  stop: (() => void) | null;
  question: MoneyQuestion | null;
  paperQuestion: PaperQuestion | null;
}

const atRest: CardRun = {
  invoiceNo: null,
  total: null,
  isEarlier: false,
  isAtTerminal: false,
  status: '',
  stop: null,
  question: null,
  paperQuestion: null,
};

const page = perStore(() => createStore<CardRun>(() => atRest));

export const cardRun = (): CardRun => page().getState();
export const useCardRun = <R>(pick: (run: CardRun) => R): R => useStore(page(), pick);

export const showRun = (fields: Partial<CardRun>): void => page().setState(fields);
export const endRun = (): void => page().setState(atRest, true);

/** Gives the function that stops listening. */
export const watchRun = (changed: (run: CardRun) => void): (() => void) => page().subscribe(changed);
