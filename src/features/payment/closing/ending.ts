import type { RootState } from '@/core/store/state';
import { selectCashStep } from '@/features/config/selectors';
import { setting } from '@/features/config/settings';
import { getToPaySum } from '@/features/invoice/rules/payments';
import { selectInvoice } from '@/features/invoice/selectors';
import type { Invoice } from '@/features/invoice/types';
import { selectAwaitsAcceptance } from '@/features/webOrders/selectors';
import { needsVouchers } from '../selectors';
import { unnumberedCards } from './giftCards';

interface LastThing {
  isWanted: (state: RootState, invoiceNo: number) => boolean;
  isThere: (invoice: Invoice, state: RootState) => boolean;
}

const numbersOfGiftCards: LastThing = {
  isWanted: needsVouchers,
  isThere: (invoice, state) => unnumberedCards(state, invoice).length === 0,
};

/** A word on what the bill is for. Where nobody asks for it after the payment, nobody can wait for it either. */
const feature: LastThing = {
  isWanted: (state) => setting(state, 'featureMandatory').isOn && setting(state, 'askFeature'),
  isThere: (invoice, state) =>
    (invoice.feature ?? '').trim().length >= (setting(state, 'featureMandatory').minLength || 1),
};

const signatureOfTaxOffice: LastThing = {
  isWanted: ({ cashpoint }) => !!cashpoint.zatca.moduleActive,
  isThere: ({ zatcaQr }) => !!zatcaQr,
};

/** More is to come on the bill than what the guest has paid so far. */
const rowsOfSaleOrder: LastThing = {
  isWanted: (state, invoiceNo) => !!selectInvoice(state, invoiceNo)?.own.awaitsOrder,
  isThere: () => false,
};

/** Ended before that, its order could never be accepted, and the guest would have paid for what nobody cooks. */
const acceptanceOfWebOrder: LastThing = {
  isWanted: selectAwaitsAcceptance,
  isThere: () => false,
};

const lastThings = [acceptanceOfWebOrder, rowsOfSaleOrder, numbersOfGiftCards, feature, signatureOfTaxOffice];

/** Nothing more is wanted of the bill once it is paid: its last payment ends it. */
export const mayCloseAtOnce = (state: RootState, invoiceNo: number): boolean =>
  !lastThings.some(({ isWanted }) => isWanted(state, invoiceNo));

const has =
  (state: RootState, invoice: Invoice) =>
  ({ isWanted, isThere }: LastThing): boolean =>
    !isWanted(state, invoice.invoiceNo) || isThere(invoice, state);

/** A paid bill has all that was wanted of it. */
export const mayEnd = (state: RootState, invoice: Invoice): boolean => lastThings.every(has(state, invoice));

/** Another till may have put a coffee on a bill that waited for the numbers of its gift cards. */
export const isSettled = (state: RootState, invoice: Invoice): boolean =>
  getToPaySum(invoice) <= 0 || (!!invoice.roundedSum && getToPaySum(invoice, selectCashStep(state)) === 0);

/**
 * The signature names the moment in which the bill ends, so that nothing else may be missing by then. Whether one that was
 * asked for was given has to show, whatever others have put on the bill since.
 */
export const maySign = (state: RootState, invoice: Invoice): boolean =>
  !!invoice.own.signing ||
  (isSettled(state, invoice) &&
    lastThings.filter((thing) => thing !== signatureOfTaxOffice).every(has(state, invoice)));
