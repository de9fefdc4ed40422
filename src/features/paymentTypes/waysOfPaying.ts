import type { ComponentType } from 'react';
import { service } from '@/core/services';
import type { RootState } from '@/core/store/state';
import type { ThunkAction } from '@/core/store/thunk';
import type { LaterCode } from '@/core/utils/laterCode';
import type { Invoice, InvoicePayment } from '@/features/invoice/types';
import type { PrintedPayment } from '@/features/printing/layout/keywords';
import type { PlainTranslationKey } from '@/translations/key';
import type { PaymentType } from './types';

export type PaymentView = LaterCode<ComponentType<{ paymentTypeId: number }>>;

export interface PaymentQuestion {
  invoice: Invoice;
  paymentTypeId: number;
  onClose: () => void;
}

/** Money on its way back, as the cashier sees it. */
export interface Returning {
  /** Shows how far it is. */
  tell: (text: string) => void;
  /** Calls back each time that the cashier would rather not. What has gone back by then stays so. */
  onStop: (listener: () => void) => void;
}

/**
 * What a way of paying does. Its feature brings it along, and `app/waysOfPaying.ts` lists them all. Payments that need
 * nothing but a sum, such as cash, need no such record. Whatever is left out of one goes as it goes for them, except for
 * the view.
 */
export interface WayOfPaying {
  /** The payment type that it takes; null as long as the back office has set none for it. */
  typeId: (state: RootState) => number | null;

  /** Takes the payment: 'sum' asks for a sum and books it. Without a view nobody can pay that way at this till. */
  view?: 'sum' | ((state: RootState) => PaymentView | undefined);
  /** Its view reads what is scanned meanwhile; else that is sold on the bill. */
  readsScans?: boolean;
  /** The shop has what it takes. The flags of the back office count as well. */
  isAtHand?: (state: RootState) => boolean;
  /** Shown among the ways to pay though the back office doesn't list it. */
  ownEntry?: (state: RootState, invoiceNo: number) => PaymentType | null;
  /** Shown in front of all others. */
  isFirst?: boolean;
  /** Can't be chosen now. */
  rests?: (state: RootState, invoice: Invoice) => boolean;
  /** Asked first, over the ways to pay: who pays, or with what. It begins the payment, if there is one to begin. */
  question?: (state: RootState, invoice: Invoice) => LaterCode<ComponentType<PaymentQuestion>> | undefined;
  /** Done before it begins. */
  prepare?: (invoice: Invoice) => ThunkAction<Promise<unknown>>;
  /** Why it doesn't begin, though it was chosen and prepared. */
  whyNotNow?: (state: RootState, invoice: Invoice) => PlainTranslationKey | null;

  /**
   * The bills for which somebody may have been charged, and nobody knows yet. Until that is settled there is no other way
   * to pay such a bill, it can't be split, merged, voided or closed, and a log-out would lose what this till knows of it.
   */
  openCharges?: (state: RootState) => readonly number[];

  /** Done when the payment is booked, and again when it was taken back. `isLast`: no other payment remains. */
  onBooked?: (invoice: Invoice, sum: number) => ThunkAction;
  onTakenBack?: (invoiceNo: number, sum: number, isLast: boolean) => ThunkAction<Promise<void>>;

  /** Whether a payment can be taken back. */
  mayGoBack?: (state: RootState, payment: InvoicePayment) => boolean;
  /**
   * Gives the money back to where it came from, and takes the payment off its bill; else the cashier hands it over.
   * Rejects with the reason, as the cashier should read it.
   */
  giveBack?: (payment: InvoicePayment, returning: Returning) => ThunkAction<Promise<void>>;
  /** Why a bill with these payments can't be voided; what can be given back is given back first. */
  whyNotVoid?: (state: RootState, payments: readonly InvoicePayment[]) => PlainTranslationKey | null;

  /** Gives the text of a code on the guest's bill, by which it can be paid; empty when there is nothing to pay. */
  codeOnBill?: (invoice: Pick<Invoice, 'invoiceNo'>) => ThunkAction<Promise<string>>;
  /** What a receipt says of a payment beside its sum. */
  onPaper?: (state: RootState, payment: InvoicePayment) => Partial<PrintedPayment>;
}

declare module '@/core/services' {
  interface Services {
    waysOfPaying: readonly WayOfPaying[];
  }
}

export const waysOfPaying = (): readonly WayOfPaying[] => service('waysOfPaying') ?? [];

/** Who takes payments of this type; nobody where a sum is all that they need. */
export const wayOfPaying = (state: RootState, paymentTypeId: number): WayOfPaying | undefined =>
  waysOfPaying().find(({ typeId }) => typeId(state) === paymentTypeId);

/** The payment type that has to be settled before anything else happens to the bill. */
export function openCharge(state: RootState, invoiceNo: number): number | null {
  const way = waysOfPaying().find(({ openCharges }) => openCharges?.(state).includes(invoiceNo));
  return way?.typeId(state) ?? null;
}

/** How many charges wait for an answer. */
export const countOpenCharges = (state: RootState): number =>
  waysOfPaying().reduce((count, { openCharges }) => count + (openCharges?.(state).length ?? 0), 0);
