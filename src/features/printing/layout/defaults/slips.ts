/*
 * Token lists for small papers, kept as plain arrays and not keyed by place. Labels are mostly
 * absent, so a keyword such as '{POS}' has to bring its own. None of the lists sets the font and
 * side at its start: the operations that print queue numbers and discount codes put PLAIN before
 * them.
 */
import { block, emptyLines, line } from './lines';

/** The short receipts of the cash desk. */

export const queueNumberReceiptLayout = [
  ...emptyLines(1),
  ...line('{HWFontB}', '{queueNumber}', '{Font}'),
  ...emptyLines(1),
  ...line('{now}'),
  ...emptyLines(1),
  ...line('{invoiceNumber}'),
  ...emptyLines(1),
  '{fCut}',
];

/**
 * The three row widths must add up to the width of the dashes, as 27 + 9 + 12 = 48 and 16 + 8 + 10
 * = 34. The fourth number is that width less the 16 kept for the total sum: 32 and 18.
 */
const salesReportLayout = (width: number, [product, quantity, sale, total]: [number, number, number, number]) => [
  ...emptyLines(1),
  ...line('{>23}', '{ActionName}'),
  ...line('{>25}', '{time}'),
  ...emptyLines(1),
  ...['{waiter}', '{POS}', '{shiftNo}', '{opened}', '{closed}', '{invoiceCount}'].flatMap((token) => line(token)),
  ...line('-'.repeat(width)),
  ...block(
    'reportRows',
    ...line(`{<${product}}`, '{productName}', `{>${quantity}}`, '{quantity}', `{>${sale}}`, '{sale}'),
  ),
  ...line('-'.repeat(width)),
  ...line(`{>${total}}`, '{totalSaleTitle}', '{>16}', '{totalSaleSum}'),
  ...emptyLines(4),
  '{fCut}',
];

export const salesReportLayout48 = salesReportLayout(48, [27, 9, 12, 32]);
export const salesReportLayout34 = salesReportLayout(34, [16, 8, 10, 18]);

export const cashInOutReceiptLayout = [
  ...emptyLines(1),
  ...['{ActionName}', '{POS}', '{time}', '{server}', '{amount}', '{comment}'].flatMap((token) => line(token)),
  ...emptyLines(14),
  '{pCut}',
];

/**
 * The columns of 22 and 10 fill the 32 signs of the rules around them: an amount of 120.00 gets
 * four blanks before it.
 */
export const shiftSummaryLayout = [
  ...emptyLines(1),
  ...['{ActionName}', '{POS}', '{time}', '{server}', '{shift}'].flatMap((token) => line(token)),
  ...line('='.repeat(32)),
  ...block('shiftEnd', ...line('{<22}', '{action}', '{>10}', '{amount}')),
  ...emptyLines(1),
  ...line('='.repeat(32)),
  ...emptyLines(14),
  '{pCut}',
];

/**
 * A printer keeps to the side it was given, so a layout that ends with centred lines has to put
 * '{FLeft}' back, as the card loading receipt does before its cut.
 */
const centered = (...tokens: string[]): string[] => line('{FCenter}', ...tokens);

export const cardLoadingReceiptLayout = [
  ...emptyLines(1),
  ...centered('{ActionName}'),
  ...centered('{time}'),
  ...emptyLines(2),
  ...['{client}', '{cardNo}', '{amount}', '{paymentName}'].flatMap((token) => line(token)),
  ...emptyLines(2),
  ...line('{server}'),
  ...emptyLines(2),
  ...centered('.'.repeat(27)),
  ...emptyLines(2),
  ...['{firmName}', '{firmAddress}', '{firmPhone}', '{firmRegCode}', '{firmKMKR}', '{firmMail}', '{firmWWW}'].flatMap(
    (token) => centered(token),
  ),
  ...emptyLines(3),
  '{FLeft}',
  '{pCut}',
];

/** For shops whose bills have no place for discount codes. */
export const discountCodeReceiptLayout = block(
  'discountCodeBlock',
  ...emptyLines(1),
  ...line('{<>48}', '{discountPeriod}'),
  ...line('{<>48}', '{discountDescription}'),
  ...line('{discountBar}'),
  ...line('{discountCode}'),
  ...line('{discountQR}'),
  '{fCut}',
);
