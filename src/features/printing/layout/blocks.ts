/*
 * Decides for each repeatable block of a layout how often it is printed and which values it sees.
 * `ReceiptBuilder` looks up the block's name in `blockSources`, calls the source with a
 * `BlockContext` and makes one pass for each set of keywords returned; an empty list leaves the
 * block out together with its fixed texts. Some sources spread `outer` into their result and some
 * don't, and a block of the second kind can't use the values of the whole layout.
 */
import dayjs from 'dayjs';
import { OrderType, ProductTypeId } from '@/core/constants/enums';
import { DATE_FORMAT } from '@/core/constants/formats';
import { numberToFixed, roundMoney } from '@/core/utils/numbers';
import type { GeneratedDiscountCode } from '@/features/invoice/types';
import type { BlockName } from './blockTags';
import { headingOfKey, inCourses } from './courses';
import type { KeywordMap, Keywords, RowKeywords } from './keywords';
import { orDash, paymentBlocks, transferClientKeywords } from './paymentBlocks';
import type { Token } from './tokens';
import { BARCODE_PRINT_PREFIX, printableText, QR_PRINT_PREFIX } from './tokens';

export interface BlockContext {
  map: KeywordMap;
  rows: readonly RowKeywords[];
  /** The values that the whole layout can use. */
  outer: Keywords;
  /** Those of the block around this one. */
  enclosing: Keywords | null;
}

/** The values of one pass over a block, or nothing when it isn't printed. */
type BlockSource = (context: BlockContext) => readonly Keywords[];

const NOTHING: readonly Keywords[] = [];
const NO_KEYWORDS: Keywords = {};

/**
 * `isWanted` may be a count, an id or a text as well as a flag; 0, an empty text, null and
 * undefined leave the block out.
 */
const once = (keywords: Keywords, isWanted: unknown): readonly Keywords[] => (isWanted ? [keywords] : NOTHING);

const pick = (keywords: Keywords, ...tokens: Token[]): Keywords =>
  Object.fromEntries(tokens.map((token) => [token, keywords[token]]));

/**
 * The row is spread last, so its values win over those of the whole layout with the same token.
 */
const rowsSeeing = (outer: Keywords, rows: readonly RowKeywords[]): Keywords[] =>
  inCourses(rows).map((row) => ({ ...outer, ...row }));

/** One ticket for each whole unit that was bought. */
const tickets = ({ outer, rows }: BlockContext): Keywords[] =>
  rows
    .filter(({ productTypeId, quantity }) => productTypeId === ProductTypeId.Ticket && (quantity ?? 0) > 0)
    .flatMap((row) => Array.from({ length: Math.ceil(row.quantity ?? 0) }, () => ({ ...outer, ...row })));

/**
 * Makes one pass per product. Numeric course keys come in ascending order whatever the order they
 * were added in, and "null" after them. With two products in course 1, the first pass carries the
 * heading and the second an empty text.
 */
function courseSums({ map, outer }: BlockContext): readonly Keywords[] {
  if (!map.sumRows?.showSumBlock) return NOTHING;
  return Object.entries(map.sumRows.rowsByCourse).flatMap(([course, products]) =>
    Object.values(products).map((sums, index) => ({
      ...outer,
      ...sums,
      '{sumMealCourse}': index === 0 ? headingOfKey(course) : '',
    })),
  );
}

/**
 * Without a `clientCardId` there is no block at all. The result doesn't include `outer`, so a
 * token that the block is to print must be added here.
 */
function client({ map }: BlockContext): readonly Keywords[] {
  const card = map.clientCard;
  if (!card?.clientCardId) return NOTHING;
  const keywords: Keywords = {
    '{clName}': printableText([card.firstName, card.lastName].filter(Boolean).join(' ')),
    '{clCard}': orDash(card.card),
    '{yAddress}': orDash(card.address),
    '{yPhone}': orDash(card.phone),
    '{yMail}': orDash(card.mail),
    '{cardBalance}': map['{cardBalance}'] || '-',
    '{cardBalanceBefore}': map['{cardBalanceBefore}'] || '-',
  };
  if (!card.loyalPeriod) return [keywords];
  const period = {
    '{periodSale}': card.periodSales,
    '{loyalPeriod}': printableText(card.loyalPeriod),
    '{periodVisits}': card.periodVisitCount,
  };
  return [{ ...keywords, ...period }];
}

const dayText = (date: string | null | undefined): string => {
  // The empty text matters: dayjs reads undefined as the current time, so a missing date would be
  // printed as today.
  const day = dayjs(date ?? '');
  return day.isValid() ? day.format(DATE_FORMAT) : '';
};

function discountCode({
  discountCode: code,
  discountRuleDescription,
  discountPeriod,
}: GeneratedDiscountCode): Keywords {
  // A period may be open on one side: with `validFrom` alone the text ends after the dash. With
  // neither date it is empty.
  const { validFrom, validUntil } = discountPeriod ?? {};
  return {
    '{discountCode}': printableText(code),
    '{discountBar}': code ? BARCODE_PRINT_PREFIX + code : '',
    '{discountQR}': code ? QR_PRINT_PREFIX + code : '',
    '{discountDescription}': printableText(discountRuleDescription),
    '{discountPeriod}': validFrom || validUntil ? `${dayText(validFrom)} - ${dayText(validUntil)}` : '',
  };
}

/**
 * Without a `voucherNo` both codes are empty texts, because a prefix alone would still be a piece
 * to print.
 */
const vouchers = ({ map }: BlockContext): Keywords[] =>
  (map.voucherSales ?? []).map(({ productName, voucherNo }) => ({
    '{productName}': printableText(productName),
    '{invoiceClose}': map['{invoiceClose}'],
    '{voucherNo}': printableText(voucherNo),
    '{QR_CodeVoucher}': voucherNo ? QR_PRINT_PREFIX + voucherNo : '',
    '{barcodeVouch}': voucherNo ? BARCODE_PRINT_PREFIX + voucherNo : '',
  }));

const banks = ({ map }: BlockContext): Keywords[] =>
  (map.banksInfo ?? []).map(({ bankName, shortName, iban, bic }) => ({
    '{bankName}': bankName,
    '{bankNameShort}': shortName || bankName,
    '{IBAN}': iban,
    '{BIC}': bic,
  }));

/**
 * Rounded before it is compared, so that a tiny remainder of floating-point arithmetic doesn't
 * count as a change. A missing value counts as 0.
 */
const changesPrice = (keywords: Keywords | null): boolean => roundMoney(Number(keywords?.['{rowChange}'] ?? 0)) !== 0;

const isTakenOut = (orderType: number | undefined): boolean =>
  orderType === OrderType.TakeAway || orderType === OrderType.Delivery;

const points = ['{bonusPointCollect}', '{bonusPointUse}', '{cardPointBalance}', '{cardPointBalanceBefore}'] as const;

/**
 * `ReceiptBuilder` handles these three names before it looks for a source. For any other name
 * added to `BlockName`, the `Record` below makes a missing source a type error.
 */
type RepeatedBlock = Exclude<BlockName, 'qr' | 'qrJSON' | 'customBarcode128'>;

/** What each block is printed for, and the values that it sees. */
export const blockSources: Record<RepeatedBlock, BlockSource> = {
  ROWS: ({ outer, rows }) => rowsSeeing(outer, rows),
  ticketROWS: tickets,
  otherPrinterRows: ({ map, outer }) => rowsSeeing(outer, map.allPrintersRows ?? []),
  otherPrinterRowsHeader: ({ map, outer }) => once(outer, map.allPrintersRows?.length),
  sumROWS: courseSums,
  // Sees the values of its own entry only, as `discounts` below does.
  VATBlock: ({ map }) => map.vatBlocks ?? NOTHING,
  discounts: ({ map }) => map.discounts ?? NOTHING,
  cashPay: ({ map }) => paymentBlocks.cashPay(map),
  bankPay: ({ map }) => paymentBlocks.bankPay(map),
  // Unlike the other payments, this one sees `outer` too: the default bill layout prints
  // `{firmBank1}` and `{firmAccount1}` inside of it.
  bankTrans: ({ map, outer }) => paymentBlocks.bankTrans(map).map((payment) => ({ ...outer, ...payment })),
  hotelPay: ({ map }) => paymentBlocks.hotelPay(map),
  giftoPay: ({ map }) => paymentBlocks.giftoPay(map),
  customPay: ({ map }) => paymentBlocks.customPay(map),
  customClPay: ({ map }) => paymentBlocks.customClPay(map),
  banksBlock: banks,
  // `keywords` also serves as the condition. When there are none, spreading them adds nothing and
  // `once` drops the result.
  transferClient({ map, outer }) {
    const keywords = transferClientKeywords(map);
    return once({ ...outer, ...keywords }, keywords);
  },
  customClient: client,
  bonusBlock: ({ map }) =>
    once({ '{clCard}': orDash(map.clientCard?.card), ...pick(map, '{bonusCollect}') }, map.clientCard?.isBonusCard),
  // Needs both the setting and a client card; the points are taken from `map`, not from the card.
  bonusPointBlock: ({ map }) =>
    once(
      { '{clCard}': orDash(map.clientCard?.card), ...pick(map, ...points) },
      map.printBonusPointBlock && map.clientCard?.clientCardId,
    ),
  clientBill: ({ map }) => once({ '{clientCode}': map.clientIds }, map.printClientBillBlock),
  tempBill: ({ map, outer }) => once(outer, map.isTempBill),
  // The opposite of `tempBill`, so a layout holding both prints one of them. Without keywords,
  // only fixed texts and printer commands come out of it.
  TAXinvoice: ({ map }) => once(NO_KEYWORDS, !map.isTempBill),
  DEL: ({ map }) => once(NO_KEYWORDS, map.isCancelReceipt),
  // Both must be other than 0: the block is left out while nothing is paid, and again when nothing
  // is left to pay.
  RemainingSum: ({ map, outer }) => once(outer, map.paid && map.toPay),
  // Compared with null and not tested for truth, so that an amount of 0 is still printed.
  LocalTax({ map }) {
    const amount = map['{LocalTaxAmount}'] ?? null;
    return once({ '{LocalTaxAmount}': numberToFixed(Number(amount)) }, amount !== null);
  },
  // `webOrderConf` is spread last and wins over `outer`; where it is missing, the block is still
  // printed with `outer` alone.
  TakeAway: ({ map, outer }) => once({ ...outer, ...map.webOrderConf }, isTakenOut(map.orderType)),
  voucher: vouchers,
  queueNumberBlock: ({ map }) => once(pick(map, '{queueNumber}'), map.showQueueNumbers),
  discountCodeBlock: ({ map }) => (map.generatedDiscountCodes ?? []).map(discountCode),
  creditInvoiceBlock: ({ map }) => once({ '{invToBeCanceled}': map.invToBeCancel }, map.invToBeCancel),
  shiftEnd: ({ map }) => map.shiftData ?? NOTHING,
  reportRows: ({ map }) => map.reportRows ?? NOTHING,
  // Works inside of another block only. At the top level `enclosing` is null, which counts as a
  // change of 0.
  rowChangeBlock: ({ enclosing }) => once(enclosing ?? NO_KEYWORDS, changesPrice(enclosing)),
};
