/*
 * Tells what each payment type is and may do, so that other code can ask for a fact instead of
 * comparing type numbers. paymentFacts looks a number up in byId, which is built once from the
 * known table and the type for online payments. A number not found there is one of the company's
 * own types from 100 up, whose facts are made from the number itself, or else an unknown type that
 * can't be chosen. The flags named here are only rules; the availability functions check them
 * against what the back office sent.
 */
import { PaymentTypeId } from '@/core/constants/enums';
import { PosAction } from '@/core/constants/posActions';
import type { PaymentFacts } from './types';

const cashTopUp = { code: PosAction.cardLoadingByCash, description: 'Credit card load with cash' };
/**
 * Shared by the real and the fake terminal payment, so both log a top-up alike.
 */
const cardTopUp = { code: PosAction.cardLoadingByBankcard, description: 'Credit card load with EMV' };

/**
 * Common to the three types paid from a client's card. It is spread first in each entry, so a
 * field the entry names itself would win. The const assertion keeps the literal types of the
 * names.
 */
const clientCard = { isClientCard: true, receiptBlock: 'customClPay', copies: 'clPrintCount' } as const;

/**
 * The key type asks for an entry for every PaymentTypeId, so a new id without facts doesn't
 * compile. In a flag rule, "is: true" needs the flag to be there and true, while "not: false" also
 * holds when it is missing: once flags are loaded, hotel payment without its flag isn't offered,
 * but the credit card is. A type without offeredWhen isn't tied to a flag, and one without
 * changeableWhen has a fixed sum once flags are loaded. The emv and fakeEmv entries read the same
 * flag in opposite ways, so their rules never hold together.
 */
const known: Readonly<Record<(typeof PaymentTypeId)[keyof typeof PaymentTypeId], PaymentFacts>> = {
  [PaymentTypeId.cash]: {
    title: 'labels.cashPayment.title',
    changeableWhen: { flag: 'CanChangeCashSum', is: true },
    right: 'CashPayment',
    needsOnlySum: true,
    topUpSum: 'loadingWithCash',
    topUpLog: cashTopUp,
    log: { code: PosAction.cashPayment, description: 'Cash payment' },
    receiptBlock: 'cashPay',
    copies: 'cashPayPrintCount',
  },
  [PaymentTypeId.emv]: {
    title: 'labels.terminalPayment.title',
    offeredWhen: { flag: 'enableFakeEMV', not: true },
    changeableWhen: { flag: 'CanChangeBankSum', is: true },
    right: 'EmvBankcardPayment',
    runsOnTerminal: true,
    isKeptByTaker: true,
    bindsBill: true,
    bindsReturnedRows: true,
    staysInShift: true,
    topUpSum: 'loadingWithBankcard',
    topUpLog: cardTopUp,
    log: { code: PosAction.emvPayment, description: 'EMV pay' },
    receiptBlock: 'bankPay',
    copies: 'bankPayPrintCount',
  },
  [PaymentTypeId.emvTip]: { isNeverChosen: true, isTip: true, isKeptByTaker: true, receiptBlock: 'customPay' },
  [PaymentTypeId.fakeEmv]: {
    title: 'labels.fakeEmv.title',
    offeredWhen: { flag: 'enableFakeEMV', is: true },
    changeableWhen: { flag: 'CanChangeBankSum', is: true },
    right: 'EmvBankcardPayment',
    needsOnlySum: true,
    bindsBill: true,
    staysInShift: true,
    topUpSum: 'loadingWithBankcard',
    topUpLog: cardTopUp,
    receiptBlock: 'bankPay',
    copies: 'bankPayPrintCount',
  },
  [PaymentTypeId.customPayment]: {
    offeredWhen: { flag: 'enableCustomPay', is: true },
    changeableWhen: { flag: 'CanChangeCustomSum', is: true },
    needsOnlySum: true,
    mayBeTip: true,
    receiptBlock: 'customPay',
    copies: 'customPrintCount',
  },
  [PaymentTypeId.bankTransfer]: {
    title: 'labels.clientPayment.bankTransferTitle',
    offeredWhen: { flag: 'enableTransactions', is: true },
    changeableWhen: { flag: 'CanChangeTransferSum', is: true },
    log: { code: PosAction.transferPayment, description: 'Bank transfer' },
    receiptBlock: 'bankTrans',
    copies: 'transPrintCount',
  },
  [PaymentTypeId.hotelPay]: {
    title: 'labels.hotelPay.title',
    offeredWhen: { flag: 'enableHotelPay', is: true },
    changeableWhen: { flag: 'CanChangeHotelSum', is: true },
    log: { code: PosAction.hotelPayment, description: 'Hotel pay' },
    receiptBlock: 'hotelPay',
    copies: 'hotelPrintCount',
  },
  [PaymentTypeId.discountPayCard]: {
    ...clientCard,
    title: 'labels.clientPayment.discountPayCardTitle',
    offeredWhen: { flag: 'enableDiscountPayCard', not: false },
    changeableWhen: { flag: 'canChangeClientSum', is: true },
    log: { code: PosAction.discountPaymentcardPayment, description: 'Pay-DiscountCard' },
  },
  [PaymentTypeId.creditCard]: {
    ...clientCard,
    title: 'labels.clientPayment.creditCardTitle',
    offeredWhen: { flag: 'enableCreditCard', not: false },
    changeableWhen: { flag: 'CanChangeCreditSum', is: true },
    purse: 'balance',
    log: { code: PosAction.creditCardPayment, description: 'Creditcard pay' },
  },
  [PaymentTypeId.bonusPayment]: {
    ...clientCard,
    title: 'labels.clientPayment.bonusTitle',
    offeredWhen: { flag: 'enableBonusPay', is: true },
    changeableWhen: { flag: 'CanChangeBonusSum', is: true },
    purse: 'bonusBalance',
    isPriceCut: true,
    log: { code: PosAction.bonusPayment, description: 'Bonuspay' },
  },
  [PaymentTypeId.bankTransaction]: { isNeverChosen: true },
  [PaymentTypeId.paidInWeb]: { isNeverChosen: true, changeableWhen: { flag: 'CanChangeTransferSum', is: true } },
  [PaymentTypeId.tapToPay]: {
    title: 'labels.payment.tapToPay',
    changeableWhen: { flag: 'CanChangeBankSum', is: true },
    right: 'EmvBankcardPayment',
    runsOnTerminal: true,
    isKeptByTaker: true,
    receiptBlock: 'customPay',
    copies: 'customPrintCount',
  },
};

/** What the office has taken online stands on its bills under this number, too. */
const PAID_ONLINE = 13;

/**
 * Object.entries gives the ids as strings, and a Map doesn't find the number 1 under the key "1",
 * so they are turned back into numbers. An entry added after the known ones replaces one with the
 * same id.
 */
const byId = new Map<number, PaymentFacts>([
  ...Object.entries(known).map(([id, facts]) => [Number(id), facts] as const),
  [PAID_ONLINE, { isNeverChosen: true, title: 'labels.payment.paidInWebPayment' }],
]);

/** Types of this number and above are the company's own. */
const FIRST_OWN_TYPE = 100;

/**
 * Type 101 gets the flags enableCstmPay_101 and changeCstmPay_101. Both rules hold until the flag
 * is exactly false, so a new type of the company works before anyone has set a flag for it. Each
 * call makes a new object, so these facts mustn't be compared by identity.
 */
const ownType = (paymentTypeId: number): PaymentFacts => ({
  offeredWhen: { flag: `enableCstmPay_${paymentTypeId}`, not: false },
  changeableWhen: { flag: `changeCstmPay_${paymentTypeId}`, not: false },
  needsOnlySum: true,
  mayBeTip: true,
  receiptBlock: 'customPay',
  copies: 'customPrintCount',
});

/** Of the types below a hundred only those above are known; the back office may write others onto its bills. */
const unknown: PaymentFacts = { isNeverChosen: true };

/** What a payment of this type is. */
export const paymentFacts = (paymentTypeId: number): PaymentFacts =>
  byId.get(paymentTypeId) ?? (paymentTypeId >= FIRST_OWN_TYPE ? ownType(paymentTypeId) : unknown);
