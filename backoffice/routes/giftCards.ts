import { randomInt } from 'node:crypto';
import type { Call, Routes } from '../call';
import { Answer, integer, list, record, text } from '../call';

/** A gift card that was sold, by the bill and the card's key on it. */
export interface IssuedCard {
  voucherNo: string;
  voucherId: number;
  productId: number;
  invoice: number;
  key: string;
  value: number;
  used: number;
}

interface Attribute {
  attributeCode: string;
  intValue?: number | null;
  textValue?: string | null;
}

declare module '../tables' {
  interface TableRows {
    issuedCards: IssuedCard;
    /** By bill and attribute code. */
    billAttributes: Attribute & { invoiceNo: number };
  }
}

const isTaken = ({ tables }: Call, voucherNo: string): boolean =>
  tables.all('issuedCards').some((card) => card.voucherNo === voucherNo);

/** A repeat, its answer lost, is known by bill and key: the same card keeps its number. */
function generate(call: Call) {
  const wanted = list(record(call.body).vouchers, 'vouchers').map((item) => record(item, 'voucher'));
  const errors: object[] = [];
  const cards = wanted.flatMap((item): IssuedCard[] => {
    const [key, invoice] = [text(item.key, 'key'), integer(item.invoice, 'invoice')];
    const held = call.tables.get('issuedCards', `${invoice}-${key}`);
    if (held) return [held];
    const productId = integer(item.productId, 'productId');
    const voucher = call.tables.get('vouchers', call.tables.get('products', productId)?.voucherId ?? 0);
    const typed = text(item.voucherNo, 'voucherNo');
    const refuse = (errorCode: string, why: string) => errors.push({ key, error: { errorCode, text: why } });
    if (!voucher) refuse('Voucher_ProductVoucherMissing', 'This product is no gift card');
    else if (!voucher.codeCreation && !typed) refuse('Voucher_VoucherNoMissing', 'The number is missing');
    else if (typed && isTaken(call, typed)) refuse('Voucher_NotReusable', 'This number was used before');
    if (!voucher || errors.length > 0) return [];
    const voucherNo = typed || `${voucher.codePrefix}${randomInt(10_000_000, 99_999_999)}`;
    return [
      { voucherNo, voucherId: voucher.voucherId, productId, invoice, key, value: Number(item.voucherValue), used: 0 },
    ];
  });
  if (errors.length > 0) return new Answer({ data: errors, error: { messages: [] } }, undefined, 400);
  for (const card of cards) call.tables.put('issuedCards', `${card.invoice}-${card.key}`, card);
  return cards.map(({ key, voucherNo }) => ({ key, voucherNo }));
}

function setAttributes({ tables, body }: Call) {
  const { invoiceNo, attributes } = record(body);
  const bill = integer(invoiceNo, 'invoiceNo');
  for (const item of list(attributes, 'attributes') as Attribute[]) {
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
  'POST Attributes/Invoice': setAttributes,
  'POST Attributes/Invoice/Get': attributes,
};
