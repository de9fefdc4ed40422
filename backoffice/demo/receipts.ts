/*
 * Lays out what the demo prints: a guest receipt in two variants and one kitchen ticket. A layout
 * is a flat list of texts and placeholders in braces, where line makes up one printed line and
 * block wraps parts under a name. The guest receipt is put together from head, rows, sums and
 * foot, and only the head differs between restaurant and shop. Fonts and alignment stay on until
 * something changes them, so the order of the entries matters and parts switch back what they
 * changed.
 */
import { block, byPlace, emptyLines, line } from '../../src/features/printing/layout/defaults/lines';
import { RESTAURANT, SHOP } from './places';
import type { Seed } from './seed';
import { keyed } from './seed';

/** The papers of the restaurant, on rolls of 80 mm: 48 letters to a line, 24 wide ones. */

const RULE = '-'.repeat(48);
/**
 * Letters in this font take twice the width, so the columns of a line that uses it have to add up
 * to 24 and not 48.
 */
const WIDE_TITLE = '{HWFontB}';

/**
 * A label on the left and a sum on the right: 34 and 14 fill the 48 letters of a line. The result
 * is a list of parts, so callers spread it.
 */
const money = (label: string, sum: string) => line('{<34}', label, '{>14}', sum);

/** The shop has no tables. */
const guestHead = (hasTables: boolean) => [
  '{FCenter}',
  ...line(WIDE_TITLE, '{POSName}'),
  ...line('{Font}', '{POSAddress}'),
  ...line('{POSPhone}', '{SPACE}', '{SPACE}', '{POSWWW}'),
  ...emptyLines(1),
  ...block('tempBill', ...line('{HFontB}', 'YOUR BILL'), ...line('{Font}', 'Not a receipt: please pay first')),
  ...block('TAXinvoice', ...line('{HFontB}', 'RECEIPT')),
  ...block('creditInvoiceBlock', ...line('{Font}', 'Gives back receipt ', '{invToBeCanceled}')),
  '{FLeft}',
  '{Font}',
  ...emptyLines(1),
  ...line('{<24}', 'No. ', '{Invoice}', '{>24}', '{nowFormat(DD.MM.YYYY HH:mm)}'),
  ...line('{<24}', 'Served by ', '{firstName}', ...(hasTables ? ['{>24}', 'Table ', '{feature}'] : [])),
  ...block('clientBill', ...line('Guest ', '{clientCode}')),
  ...line(RULE),
];

/**
 * The columns 6, 34 and 8 make 48. The space before the product name counts towards its 34. The
 * line about the replaced price starts with seven blanks, the six of the quantity and that one
 * space, so that its text begins right below the product name.
 */
const guestRows = block(
  'ROWS',
  ...line('{>6}', '{rowQuant}', '{<34}', '{SPACE}', '{productName}', '{>8}', '{rowPrice}'),
  ...block('rowChangeBlock', ...line('{<38}', '       instead of ', '{qntPlannPrice}')),
);

/**
 * The total is printed wide, so its columns are 10 and 14. The {Font} after it must stay: the
 * lines that follow count on 48 letters and wouldn't fit in the wide font. For the same reason the
 * block for the remaining sum goes back to {Font} before it ends, as it may or may not be printed.
 */
const guestSums = [
  ...line(RULE),
  ...line('{HWFontB}', '{<10}', 'Total', '{>14}', '{EUR CurrSum}'),
  '{Font}',
  ...block('discounts', ...line('{<34}', 'Saved: ', '{disName}', '{>14}', '{disSum}')),
  ...block('cashPay', ...money('Cash', '{cashIN}'), ...money('Change', '{cashOUT}')),
  ...block('bankPay', ...money('Card', '{paymentSUM}')),
  ...block('bankTrans', ...money('Invoice, due ', '{paymentSUM}'), ...line('{yKlient}', ', ', '{yKlEndDay}')),
  ...block('customPay', ...line('{<34}', '{customPayName}', '{>14}', '{paymentSUM}')),
  ...block('customClPay', ...money('Client card', '{paymentSUM}')),
  ...block('RemainingSum', ...line('{FontB}', '{<34}', 'Left to pay', '{>14}', '{toPay}', '{Font}')),
  ...emptyLines(1),
  ...money('Without VAT', '{InvWATSum}'),
  ...block('VATBlock', ...line('{<34}', 'VAT ', '{VATprecent}', '{>14}', '{VATsum}')),
  ...money('Rounding', '{invRoundSum}'),
];

/**
 * The first {fCut} ends the receipt itself. The discount code and the voucher come after it and
 * end with a cut of their own, so each is a separate slip. Either block may be absent, so each
 * sets its own font and alignment and returns to the left at its end, rather than counting on what
 * was printed before.
 */
const guestFoot = [
  ...block('transferClient', ...emptyLines(1), ...line('{yKlient}')),
  ...block(
    'customClient',
    ...emptyLines(1),
    ...line('{clName}', ', card ', '{clCard}'),
    ...money('Balance', '{cardBalance}'),
  ),
  ...block(
    'bonusPointBlock',
    ...money('Points before', '{cardPointBalanceBefore}'),
    ...money('Earned', '{bonusPointCollect}'),
    ...money('Spent', '{bonusPointUse}'),
    ...money('Points now', '{cardPointBalance}'),
  ),
  ...emptyLines(1),
  '{FCenter}',
  ...line('{receiptText1}'),
  '{ZATCA_QRcode}',
  ...emptyLines(1),
  ...line('{sFont}', '{firmName}', ', ', '{firmRegCode}', ', VAT ', '{firmKMKR}'),
  '{FLeft}',
  '{fCut}',
  ...block(
    'discountCodeBlock',
    ...line('{FCenter}', '{HFontB}', '{discountDescription}'),
    ...line('{Font}', '{discountPeriod}'),
    '{discountQR}',
    ...line('{FCenter}', '{discountCode}'),
    '{FLeft}',
    '{fCut}',
  ),
  ...block(
    'voucher',
    ...line('{FCenter}', '{HFontB}', '{productName}'),
    '{QR_CodeVoucher}',
    ...line('{Font}', '{FCenter}', '{voucherNo}'),
    '{FLeft}',
    '{fCut}',
  ),
];

/**
 * Columns add up here as well: 9 and 15 make the 24 of a wide line, three times 16 and 6 with 42
 * make 48. The heading for cancelled goods is centred and goes back to the left within its own
 * block, so an ordinary ticket isn't touched by it. The ticket ends in {Font}, after the invoice
 * number in {sFont}.
 */
const kitchenTicket = [
  '{Beep}',
  ...block('DEL', ...line('{FCenter}', '{HWFontBU}', 'CANCELLED'), '{FLeft}'),
  ...line(WIDE_TITLE, '{<9}', '{DineMode}', '{>15}', '{tableID}'),
  ...block('queueNumberBlock', ...line(WIDE_TITLE, 'No. ', '{queueNumber}')),
  ...line('{HFont}', '{feature}'),
  ...line('{Font}', '{<16}', '{KitchenPrinterName}', '{<16}', '{firstName}', '{>16}', '{nowFormat(HH:mm)}'),
  ...line(RULE),
  ...block(
    'ROWS',
    '{FontBU}',
    '{mealCourse}',
    ...line('{HWFontB}', '{printQuant}', '{HFontB}', '{SPACE}', '{SPACE}', '{productName}'),
    '{HFont}',
    '{rowFeature}',
  ),
  // Only where a product stands in several rows.
  ...block('sumROWS', ...line('{HFontB}', '{sumQuant}', '{SPACE}', '{sumProductName}', ' in all')),
  ...line('{Font}', RULE),
  ...block('otherPrinterRowsHeader', ...line('From the others:')),
  ...block('otherPrinterRows', ...line('{>6}', '{printQuant}', '{<42}', '{SPACE}', '{productName}')),
  ...line('{sFont}', 'Invoice ', '{Invoice}'),
  '{Font}',
  '{fCut}',
];

/**
 * The four parts become one list before byPlace gets them, so that it sees the whole receipt in
 * its final order, just as it does with the kitchen ticket.
 */
const guestReceipt = (hasTables: boolean) =>
  byPlace([...guestHead(hasTables), ...guestRows, ...guestSums, ...guestFoot]);

/**
 * The receipt type alone can't be the key, as type 0 occurs once for each salepoint. The list of
 * salepoints turns into text with commas, which gives the keys 0-1, 0-2 and 2-1,2.
 */
export const receiptSeed: Seed = {
  receiptLayouts: keyed(
    [
      { receiptType: 0, receiptRows: guestReceipt(true), salepointIds: [RESTAURANT] },
      { receiptType: 0, receiptRows: guestReceipt(false), salepointIds: [SHOP] },
      { receiptType: 2, receiptRows: byPlace(kitchenTicket), salepointIds: [RESTAURANT, SHOP] },
    ],
    ({ receiptType, salepointIds }) => `${receiptType}-${salepointIds}`,
  ),
};
