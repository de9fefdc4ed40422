import type { RootState } from '@/core/store/state';
import { selectInvoiceRows } from '@/features/invoice/selectors';
import type { Invoice } from '@/features/invoice/types';
import type { VoucherToSell } from '../rules/vouchers';
import { getVouchersThatNeedSelling } from '../rules/vouchers';

/** Gift cards that are printed with the receipt. */
const RECEIPT_PRINTER = 1;

export const printsWithReceipt = ({ voucher }: VoucherToSell): boolean => voucher.printerType === RECEIPT_PRINTER;

export const isNumberTyped = ({ voucher }: VoucherToSell): boolean => !voucher.codeCreation;

/**
 * The gift cards on a bill that still lack their numbers. What another till has numbered shows only in the list for the
 * receipt: as many cards of a product as stand there, in the order of the rows, have theirs.
 */
function lackingNumbers(
  cards: readonly VoucherToSell[],
  { own, voucherSales }: Pick<Invoice, 'own' | 'voucherSales'>,
): VoucherToSell[] {
  const numbered = new Set(own.numberedCards);
  const printed = new Map<string, number>();
  for (const { productName } of voucherSales ?? []) printed.set(productName, (printed.get(productName) ?? 0) + 1);
  for (const { key, product } of cards) {
    if (numbered.has(key)) printed.set(product.productName, (printed.get(product.productName) ?? 0) - 1);
  }
  return cards.filter(({ key, product: { productName } }) => {
    if (numbered.has(key)) return false;
    const others = printed.get(productName) ?? 0;
    printed.set(productName, others - 1);
    return others <= 0;
  });
}

export const giftCardsSold = (state: RootState, invoiceNo: number): VoucherToSell[] =>
  getVouchersThatNeedSelling(selectInvoiceRows(state, invoiceNo), state.products.products, state.products.vouchers);

export const unnumberedCards = (state: RootState, invoice: Invoice): VoucherToSell[] =>
  lackingNumbers(giftCardsSold(state, invoice.invoiceNo), invoice);
