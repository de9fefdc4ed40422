/*
 * Issues gift cards and tickets, tells what is left on them, notes wallet passes and keeps
 * attributes of bills. Generating writes the cards; a lookup finds one by its number and works out
 * the remainder from the rows of ended bills, because the card itself holds just its original
 * value. The wallet route builds on that lookup, so both agree on what is left. The two attribute
 * routes stand apart and share a key of bill number and attribute code.
 */
import { randomInt } from 'node:crypto';
import type { Call, Routes } from '../call';
import { Answer, integer, list, Refusal, record, text } from '../call';

/** A gift card that was sold, by the bill and the card's key on it; a ticket, by its number. */
export interface IssuedCard {
  voucherNo: string;
  voucherId: number;
  productId: number;
  invoice: number;
  key: string;
  value: number;
  /** How often it lets somebody in, where that is another number than on other tickets of its kind. */
  uses?: number;
  validityEnd?: string;
  /** It is spent at once. */
  isWhole?: boolean;
}

interface Attribute {
  attributeCode: string;
  intValue?: number | null;
  textValue?: string | null;
}

declare module '../tables' {
  interface TableRows {
    issuedCards: IssuedCard;
    /** Which vouchers are tickets, by `voucherId`, and how often each lets somebody in. */
    tickets: { uses: number };
    /** Gift cards that went to somebody's phone, by their numbers. */
    sentPasses: { email: string };
    /** By bill and attribute code. */
    billAttributes: Attribute & { invoiceNo: number };
  }
}

/**
 * Searches by number through all the cards, because they are keyed by bill and card key.
 */
const isTaken = ({ tables }: Call, voucherNo: string): boolean =>
  tables.all('issuedCards').some((card) => card.voucherNo === voucherNo);

/** A repeat, its answer lost, is known by bill and key: the same card keeps its number. */
function generate(call: Call) {
  const wanted = list(record(call.body).vouchers, 'vouchers').map((item) => record(item, 'voucher'));
  const errors: object[] = [];
  const cards = wanted.flatMap((item): IssuedCard[] => {
    const [key, invoice] = [text(item.key, 'key'), integer(item.invoice, 'invoice')];
    // This has to come before the checks below: on a repeat the typed number is already in the
    // table, and isTaken would refuse the card its own number.
    const held = call.tables.get('issuedCards', `${invoice}-${key}`);
    if (held) return [held];
    const productId = integer(item.productId, 'productId');
    const voucher = call.tables.get('vouchers', call.tables.get('products', productId)?.voucherId ?? 0);
    const typed = text(item.voucherNo, 'voucherNo');
    const refuse = (errorCode: string, why: string) => errors.push({ key, error: { errorCode, text: why } });
    if (!voucher) refuse('Voucher_ProductVoucherMissing', 'This product is no gift card');
    else if (!voucher.codeCreation && !typed) refuse('Voucher_VoucherNoMissing', 'The number is missing');
    else if (typed && isTaken(call, typed)) refuse('Voucher_NotReusable', 'This number was used before');
    // Errors of earlier items count here too, so after the first refusal no new card is made. The
    // later items are still checked, and the answer names every refused key.
    if (!voucher || errors.length > 0) return [];
    // A typed number wins over a created one. Otherwise the prefix is followed by eight digits,
    // from 10000000 to 99999998, as randomInt leaves out its upper bound.
    const voucherNo = typed || `${voucher.codePrefix}${randomInt(10_000_000, 99_999_999)}`;
    return [{ voucherNo, voucherId: voucher.voucherId, productId, invoice, key, value: Number(item.voucherValue) }];
  });
  if (errors.length > 0) return new Answer({ data: errors, error: { messages: [] } }, undefined, 400);
  // Cards are stored only after the whole list has passed, so one refused item leaves nothing
  // behind from this request. Cards held before are written again unchanged under their own key.
  for (const card of cards) call.tables.put('issuedCards', `${card.invoice}-${card.key}`, card);
  return cards.map(({ key, voucherNo }) => ({ key, voucherNo }));
}

/** What was taken from a card so far: bills tell, once they have ended. */
function usesOf({ tables }: Call, voucherNo: string) {
  // A bill that is still open or was canceled takes nothing from the card yet.
  const ended = tables.all('bills').filter(({ header }) => !!header.closed && !header.canceled);
  const rows = ended.flatMap((bill) => bill.rows.filter((row) => row.voucherNo === voucherNo && row.quantity < 0));
  // Redeemed rows have a negative quantity, so subtracting adds them up: quantity -1 at 20.00
  // raises the total by 20.00. The sum is rounded to cents against floating point remainders.
  const sum = rows.reduce((total, { quantity, discountPrice }) => total - quantity * discountPrice, 0);
  return { times: rows.length, sum: Math.round(sum * 100) / 100 };
}

/** Nothing for a number that nobody was given. */
function issuedVoucher(call: Call) {
  const { tables, params } = call;
  const card = tables.all('issuedCards').find(({ voucherNo }) => voucherNo === params.voucherNo);
  if (!card) return null;
  const { voucherNo, productId, value, validityEnd = null, isWhole } = card;
  // The card's own count goes before that of its kind. If neither exists the number belongs to a
  // gift card, and that decides which of the fields below are null.
  const uses = card.uses ?? tables.get('tickets', card.voucherId)?.uses;
  const used = usesOf(call, voucherNo);
  const isTicket = uses !== undefined;
  // A ticket is counted in uses and a gift card in money. A ticket with 10 uses and 3 redeemed
  // rows has 7 left and a null remaining value; a card of 50.00 with 20.00 spent has 30.00 left
  // and null uses.
  return {
    ...{ voucherNo, productId, validityStart: null, validityEnd },
    voucherName: tables.get('products', productId)?.productName ?? '',
    useTimes: isTicket ? uses - used.times : null,
    remainingValue: isTicket ? null : Math.round((value - used.sum) * 100) / 100,
    originalValue: value,
    partialUse: !isTicket && !isWhole,
    hasSides: isTicket,
  };
}

function passOfCard(call: Call) {
  const voucher = issuedVoucher(call);
  if (!voucher) throw new Refusal(404, 'GiftCard_NotFound', 'There is no such gift card');
  const { voucherNo, voucherName: name, remainingValue, validityEnd: validUntil } = voucher;
  // A ticket has a null remaining value, which counts as 0 here, so it gets the ineligible answer
  // with a balance of 0.00.
  const isEligible = (remainingValue ?? 0) > 0;
  const hasWalletPass = !!call.tables.get('sentPasses', voucherNo);
  const ineligibilityMessage = isEligible ? null : 'Nothing is left on this gift card';
  const balanceText = `${(remainingValue ?? 0).toFixed(2)} €`;
  return {
    voucherNo,
    name,
    balanceLabel: 'Balance',
    balanceText,
    validUntil,
    isEligible,
    ineligibilityMessage,
    hasWalletPass,
  };
}

/**
 * Notes the address under the card's number, which is what passOfCard looks up to tell that a pass
 * exists. No mail leaves from here.
 */
function sendPass({ tables, body }: Call) {
  const mail = record(body);
  tables.put('sentPasses', text(mail.voucherNo, 'voucherNo'), { email: text(mail.email, 'email') });
  return null;
}

function setAttributes({ tables, body }: Call) {
  const { invoiceNo, attributes } = record(body);
  const bill = integer(invoiceNo, 'invoiceNo');
  for (const item of list(attributes, 'attributes') as Attribute[]) {
    // One row per bill and code, so setting a code again writes to the same key. The bill number
    // comes last in the spread and therefore wins over one sent inside the item.
    tables.put('billAttributes', `${bill}-${text(item.attributeCode, 'attributeCode')}`, { ...item, invoiceNo: bill });
  }
  return null;
}

function attributes({ tables, body }: Call) {
  const { invoiceNo, attributeCodes } = record(body);
  return list(attributeCodes, 'attributeCodes').flatMap((code) => {
    const { invoiceNo: _, ...attribute } = tables.get('billAttributes', `${invoiceNo}-${code}`) ?? { invoiceNo: 0 };
    return 'attributeCode' in attribute ? [attribute] : [];
  });
}

export const giftCardRoutes: Routes = {
  'POST Vouchers/Generate': generate,
  'GET Vouchers/:voucherNo': issuedVoucher,
  'GET WalletPasses/Templates': () => [
    { id: 1, passType: 1 },
    { id: 3, passType: 3 },
  ],
  'GET WalletPasses/GiftCard/:voucherNo': passOfCard,
  'POST WalletPasses/SendGiftCard': sendPass,
  'POST Attributes/Invoice': setAttributes,
  'POST Attributes/Invoice/Get': attributes,
};
