import { PaymentTypeId } from '@/core/constants/enums';
import type { RootState } from '@/core/store/state';
import { posConfigEntry } from '@/features/config/selectors';
import type { Invoice } from '@/features/invoice/types';
import { FIRST_OWN_TYPE } from '@/features/paymentTypes/rules/companyTypes';

type CountKeyword = Parameters<typeof posConfigEntry>[1];

const { cash, emv, fakeEmv, customPayment, bankTransfer, hotelPay, discountPayCard, creditCard, bonusPayment } =
  PaymentTypeId;

const KEYWORDS: ReadonlyMap<number, CountKeyword> = new Map<number, CountKeyword>([
  [cash, 'CASHPAYPRINTCOUNT'],
  [emv, 'BANKPAYPRINTCOUNT'],
  [fakeEmv, 'BANKPAYPRINTCOUNT'],
  [customPayment, 'CUSTOMPRINTCOUNT'],
  [bankTransfer, 'TRANSPRINTCOUNT'],
  [hotelPay, 'HOTELPRINTCOUNT'],
  [discountPayCard, 'CLPRINTCOUNT'],
  [creditCard, 'CLPRINTCOUNT'],
  [bonusPayment, 'CLPRINTCOUNT'],
]);

const keywordOf = (type: number): CountKeyword | undefined =>
  type >= FIRST_OWN_TYPE ? 'CUSTOMPRINTCOUNT' : KEYWORDS.get(type);

/** The way of paying that wants the most copies decides; 0 is an answer too. */
export function getNumberOfReceiptsToPrint(
  state: RootState,
  { payments }: Pick<Invoice, 'payments'>,
  isTempBill = false,
): number {
  if (isTempBill) return 1;
  const counts = payments.flatMap(({ paymentType }) => {
    const keyword = keywordOf(paymentType);
    return (keyword && posConfigEntry(state, keyword).intValue) ?? [];
  });
  return counts.length > 0 ? Math.max(...counts) : 1;
}

/** Copies of what the cash desk prints of itself. */
export const getNumberOfCashActionReceiptsToPrint = (state: RootState): number =>
  posConfigEntry(state, 'CASHINOUTCHECKS').intValue ?? 1;
