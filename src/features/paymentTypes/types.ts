import type { PlainTranslationKey } from '@/translations/key';

/** A way to pay, as the back office keeps it. */
export interface PaymentType {
  paymentTypeId: number;
  description: string;
  /** Money of the sale: a voucher that was sold before isn't. */
  paying: boolean;
  /** The cashier has to write something down with it. */
  additionalInfo: boolean;
  toFiscal: boolean;
  /** Given beside the bill, never towards it. */
  tip: boolean;
}

/** What this cashpoint may use, flags by name; their spelling varies. */
export type PaymentAvailability = Readonly<Record<string, boolean | null | undefined>>;

/** A flag of the back office, and what it has to be, or mustn't be. A flag that isn't there is neither on nor off. */
export type FlagRule = { flag: string; is: boolean } | { flag: string; not: boolean };

export interface LoggedAs {
  code: number;
  description: string;
}

/** The parts of a receipt layout that tell of payments. */
export type ReceiptBlock = 'cashPay' | 'bankPay' | 'bankTrans' | 'hotelPay' | 'giftoPay' | 'customPay' | 'customClPay';

/**
 * What a way of paying is, for whoever meets its payments: bills, shifts, receipts, logs. Each field answers one
 * question; what is left out is the common case.
 */
export interface PaymentFacts {
  /** Its name in every language; without one it is called as the back office calls it. */
  title?: PlainTranslationKey;

  /** It comes from elsewhere, from a terminal or the web, and is never chosen by the cashier. */
  isNeverChosen?: boolean;
  /** The cashpoint may use it. */
  offeredWhen?: FlagRule;
  /** The cashier may enter another sum than the one proposed. */
  changeableWhen?: FlagRule;
  /** The user's right to take it. */
  right?: 'CashPayment' | 'EmvBankcardPayment';
  /** The cashier enters a sum, and that is all. Any other way needs a feature that takes the payment. */
  needsOnlySum?: boolean;
  /** A terminal takes it, and tells how far it is. */
  runsOnTerminal?: boolean;
  /** A client's card pays. */
  isClientCard?: boolean;
  /** What it takes the money from on that card. */
  purse?: 'balance' | 'bonusBalance';

  /** The office may keep types of this kind for tips. */
  mayBeTip?: boolean;
  /** Given beside the bill. */
  isTip?: boolean;
  /** It lowers the prices of the rows: it is neither money towards the bill, nor turnover of the shift. */
  isPriceCut?: boolean;
  /** The cashier can't take it back by handing the money over. */
  isKeptByTaker?: boolean;
  /** What it has paid must have gone back before the bill may be voided. */
  bindsBill?: boolean;
  /** Once it has gone back on a bill, the rows that were returned for it can't be changed. */
  bindsReturnedRows?: boolean;

  /** A voided bill leaves it in the shift. */
  staysInShift?: boolean;
  /** Where the shift counts the money with which clients' cards were loaded; else it is "other". */
  topUpSum?: 'loadingWithCash' | 'loadingWithBankcard';
  topUpLog?: LoggedAs;
  log?: LoggedAs;

  /** The part of a receipt that tells of it. */
  receiptBlock?: ReceiptBlock;
  /** The setting that says how many receipts it wants. */
  copies?:
    | 'cashPayPrintCount'
    | 'bankPayPrintCount'
    | 'transPrintCount'
    | 'hotelPrintCount'
    | 'clPrintCount'
    | 'customPrintCount';
}
