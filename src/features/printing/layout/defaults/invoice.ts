/*
 * Puts together the default bill as one flat list of tokens: fixed texts, keywords in braces,
 * widths and block tags. No value is filled in here; `ReceiptBuilder` does that later and repeats
 * or drops the blocks. A width token holds for the text up to the next width or line feed, and
 * longer text is cut. A font stays on until another is set, also across sections, so moving a
 * section can change how its neighbours look.
 */
import { block, byPlace, emptyLines, line, PLAIN } from './lines';

/** For shops whose back office has no layout of its own for bills: 32 columns, 42 in the small font. */

const NARROW_RULE = '_'.repeat(32);
/**
 * For lines printed in `{sFont}`; the narrow one belongs to the wider letters of `{Font}`.
 */
const WIDE_RULE = '_'.repeat(42);

/**
 * Widths follow the font: 32 beside `{HFont}`, 42 beside `{sFont}`. The bill's number is set to
 * the right of 9 columns, so 1234 gets five spaces before it. `{Font}` then ends the bold of that
 * line.
 */
const heading = [
  ...PLAIN,
  ...emptyLines(1),
  ...line('{HFont}', '{<>32}', '{POSName}'),
  ...line('{sFont}', '{<>42}', '{POSAddress}'),
  ...line('{<>42}', 'Telefon:', '{SPACE}', '{POSPhone}'),
  ...emptyLines(1),
  ...line('{FontB}', 'Arve: ', '{>9}', '{Invoice}'),
  '{Font}',
  ...block('clientBill', ...line('Kliendikohane arve')),
  ...line('Teenindaja: ', '{firstName}', '{SPACE}', '{lastName}'),
  ...line('Aeg: ', '{now}'),
];

/**
 * Stands outside of any block, so these tokens take the values of the whole bill and not those
 * that `customClient` makes from the card.
 */
const clientCard = [
  ...line('{yAddress}'),
  ...line('{yPhone}'),
  ...line('{yMail}'),
  ...line('Kaardi jääk nüüd: ', '{cardBalance}'),
  ...line('Kaardi jääk enne: ', '{cardBalanceBefore}'),
  ...line('Kogutud boonus: ', '{bonusCollect}'),
  ...emptyLines(1),
];

/**
 * The titles and the cells must end in matching columns. The titles take 5 + 20 + 8 + 9 = 42, the
 * cells 18 + 4 + 3 + 7 + 10 = 42, so "Kogus" ends at column 25, where the unit ends too (18 + 4 +
 * 3). A change to one width needs a change to another in the same line.
 */
const rows = [
  ...line('{sFont}', ' Nimi', '{>20}', 'Kogus', '{>8}', 'Hind', '{>9}', 'Summa'),
  ...line(WIDE_RULE),
  ...block(
    'ROWS',
    ...line(
      '{<18}',
      '{productName}',
      '{>4}',
      '{rowQuant}',
      '{>3}',
      '{productUnit}',
      '{>7}',
      '{disPrice}',
      '{>10}',
      '{rowPrice}',
    ),
  ),
];

/**
 * The wide rule comes before `{Font}` because it relies on the small font still set by `rows`.
 * From there on the columns add up to 32: 9 + 7 + 16 for VAT, 7 + 25 for rounding, 20 + 12 for the
 * total.
 */
const sums = [
  WIDE_RULE,
  ...line('{Font}'),
  ...line('{>18}', 'Summa käibemaksuta:', '{>14}', '{InvWATSum}'),
  ...block('VATBlock', ...line('{>9}', 'Käibemaks ', '{>7}', '{VATprecent}', '{>16}', '{VATsum}')),
  ...line('{>7}', 'Ümardus', '{>25}', '{invRoundSum}'),
  ...line(NARROW_RULE),
  ...line('{HFont}', '{<20}', 'Tasuda kokku:', '{>12}', '{invoiceSum}'),
  ...emptyLines(1),
  '{Font}',
  ...block('tempBill', '{<>32}', '{FontB}', '====== Vahearve ======'),
  ...block('discounts', ...emptyLines(1), ...line('{<30}', 'Soodustused:'), ...line('{disName}', '{>10}', '{disSum}')),
];

/**
 * The empty lines are inside of the blocks, so a kind of payment that wasn't used leaves no gap.
 * `bankTrans` sets `{Font}` again after its bold due date, or the signature line would be bold
 * too.
 */
const payments = [
  ...block(
    'cashPay',
    ...emptyLines(1),
    ...line('Makseviis: sularahamakse'),
    ...line('Saadud:', '{SPACE}', '{cashIN}', '{>15}', 'Tagasi:', '{SPACE}', '{cashOUT}'),
  ),
  ...block(
    'bankTrans',
    ...emptyLines(1),
    ...line('Makseviis: Ülekanne'),
    ...line('Summa: ', '{paymentSUM}'),
    ...line('Tähtajani: ', '{yKlDays}'),
    ...line('Aadress: ', '{yAddress}'),
    ...line('Sihtkoht: ', '{yDestAddress}'),
    ...line('Telefon: ', '{yPhone}'),
    ...line('Meiliaadress: ', '{yMail}'),
    ...line('Maksja:', '{SPACE}', '{yKlient}'),
    ...line('Maksetähtaaeg:', '{SPACE}', '{FontB}', '{yKlEndDay}'),
    '{Font}',
    ...line('Nimi/Allkiri. . . . . . . . . . . . . . .'),
  ),
  ...block('bankPay', ...emptyLines(1), ...line('{>22}', 'Makseviis: kaardimakse', '{>20}', '{paymentSUM}')),
  ...block(
    'hotelPay',
    ...emptyLines(1),
    ...line('{<32}', 'Makseviis: Hotellimakse', '{>10}', '{paymentSUM}'),
    ...line('Hotell: ', '{hotelName}'),
    ...line('Tuba: ', '{room}'),
    ...line('{hotelClient}'),
  ),
  ...block('customPay', ...emptyLines(1), ...line('{<32}', 'Makseviis: ', '{customPayName}', '{>10}', '{paymentSUM}')),
  ...block('customClPay', ...emptyLines(1), ...line('{<32}', 'Kliendikaardiga makse ', '{>10}', '{paymentSUM}')),
];

/**
 * The same token differs by block: `{yAddress}` comes from the transfer's client in the first and
 * from the client card in the second. In the last, the brackets and the code share 4 columns, so
 * code 7 gives ' (7)'.
 */
const clients = [
  ...block(
    'transferClient',
    ...emptyLines(1),
    ...line('Kliendi nimi:', '{SPACE}', '{yKlient}'),
    ...line('Aadress: ', '{yAddress}'),
    ...line('Sihtkoht: ', '{yDestAddress}'),
    ...line('Telefon: ', '{yPhone}'),
    ...line('Meiliaadress: ', '{yMail}'),
  ),
  ...block(
    'customClient',
    ...emptyLines(1),
    ...line('Nimi: ', '{clName}'),
    ...line('Kaardi nr: ', '{clCard}'),
    ...line('Aadress: ', '{yAddress}'),
    ...line('Telefoni nr: ', '{yPhone}'),
    ...line('Email: ', '{yMail}'),
    ...line('Periood: ', '{loyalPeriod}'),
    ...line('Perioodi külastused: ', '{periodVisits}'),
    ...line('Perioodi ostud: ', '{periodSale}'),
    ...line('Kaardi saldo enne: ', '{cardBalanceBefore}'),
    ...line('Kaardi saldo:', '{SPACE}', '{cardBalance}'),
    ...line('Kogutud boonus: '),
  ),
  ...block('clientBill', ...emptyLines(2), ...line('{FontB}', 'Osaline maksmine', '{>4}', '(', '{clientCode}', ')')),
];

/**
 * The second `bankTrans` block shows the firm's accounts only on bills with a bank transfer.
 * `{pCut}` has to stay last, as `extras` go on a new paper after it.
 */
const company = [
  ...line('{sFont}'),
  ...line('{<>42}', '{firmName}'),
  ...line('{<>42}', '{firmAddress}'),
  ...line('{<>42}', 'Reg. Nr:', '{SPACE}', '{firmRegCode}', '{SPACE}', '{SPACE}', 'KMKR:', '{SPACE}', '{firmKMKR}'),
  ...line('{<>42}', '{firmMail}', '{SPACE}', '{SPACE}', '{firmWWW}'),
  ...block(
    'bankTrans',
    ...emptyLines(1),
    ...line('{firmBank1}', '{SPACE}', '{firmAccount1}'),
    ...line('{firmBank2}', '{SPACE}', '{firmAccount2}'),
  ),
  ...emptyLines(1),
  ...line('{FontB}', '{<>32}', 'KÜLASTAGE MEID JÄLLE!'),
  ...emptyLines(5),
  '{pCut}',
];

/** Each on a paper of its own, behind the bill. */
const extras = [
  ...block(
    'voucher',
    ...line('{barcodeVouch}'),
    ...line('{voucherNo}'),
    ...line('{QR_CodeVoucher}'),
    ...line('{productName}'),
    ...line('{invoiceClose}'),
    ...emptyLines(2),
    '{fCut}',
  ),
  ...block(
    'discountCodeBlock',
    ...line('{discountCode}'),
    ...line('{discountBar}'),
    ...line('{discountQR}'),
    ...line('{discountDescription}'),
    ...line('{discountPeriod}'),
    ...emptyLines(2),
    '{fCut}',
  ),
];

/**
 * The order of this array is the order on paper; `flat` joins the sections into the single list
 * that `byPlace` takes.
 */
export const defaultInvoiceReceiptLayout = {
  receiptType: 0,
  receiptRows: byPlace([heading, clientCard, rows, sums, payments, clients, company, extras].flat()),
};
