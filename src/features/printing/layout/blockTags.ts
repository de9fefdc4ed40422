/** What stands between "{name}" and "{/name}" in a layout is printed once for each thing of that kind, or not at all. */
const BLOCK_NAMES = [
  'ROWS',
  'ticketROWS',
  'otherPrinterRows',
  'otherPrinterRowsHeader',
  'sumROWS',
  'VATBlock',
  'discounts',
  'cashPay',
  'bankPay',
  'bankTrans',
  'hotelPay',
  'giftoPay',
  'customPay',
  'customClPay',
  'banksBlock',
  'transferClient',
  'customClient',
  'bonusBlock',
  'bonusPointBlock',
  'clientBill',
  'tempBill',
  'TAXinvoice',
  'DEL',
  'RemainingSum',
  'LocalTax',
  'TakeAway',
  'voucher',
  'queueNumberBlock',
  'discountCodeBlock',
  'creditInvoiceBlock',
  'shiftEnd',
  'reportRows',
  'rowChangeBlock',
  'qr',
  'qrJSON',
  'customBarcode128',
] as const;

export type BlockName = (typeof BLOCK_NAMES)[number];

export interface Block {
  name: BlockName;
  /** Without its tags. */
  tokens: readonly string[];
}

const OPENING_TAGS = new Map(BLOCK_NAMES.map((name) => [`{${name}}`, name]));

/** The blocks of a layout, or of the inside of one, among its other tokens. A block that never ends is none. */
export function splitBlocks(tokens: readonly string[]): (string | Block)[] {
  const parts: (string | Block)[] = [];
  for (let at = 0; at < tokens.length; at += 1) {
    const token = tokens[at] as string;
    const name = OPENING_TAGS.get(token);
    const end = name ? tokens.indexOf(`{/${name}}`, at) : -1;
    if (name && end > 0) {
      parts.push({ name, tokens: tokens.slice(at + 1, end) });
      at = end;
    } else parts.push(token);
  }
  return parts;
}
