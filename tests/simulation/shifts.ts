import { PaymentTypeId } from '@/core/constants/enums';
import { precisionRound } from '@/core/utils/numbers';
import type { BackOffice } from '../../backoffice/backOffice';
import type { Bill } from '../../backoffice/bills';
import type { Meetings } from './meetings';

const total = (sums: readonly number[]): number =>
  precisionRound(
    sums.reduce((all, sum) => all + sum, 0),
    2,
  );

/** Cash that a guest gave and no shift has, or the other way round: whoever counts the drawer is short. */
export function* shiftProblems({ tables }: BackOffice, { unaware }: Meetings): Generator<string> {
  const isCash = ({ paymentType }: { paymentType: number }) => paymentType === PaymentTypeId.cash;
  const cashOn = (isVoid: boolean) =>
    total(
      tables.all('bills').flatMap(({ header }) => {
        const payments = header.canceled === isVoid ? header.payments.filter(isCash) : [];
        return payments.map(({ paymentSum }) => paymentSum);
      }),
    );
  const paid = cashOn(false);
  // Whoever voided the bill knew nothing of it: it is still in the other drawer.
  const most = total([paid, cashOn(true)]);
  // Two waiters who know nothing of each other may both hand the same money back.
  const isHandedBack = ({ header, cancelledPayments }: Bill) =>
    unaware.has(header.invoiceNo) && Object.keys(cancelledPayments).length > 0;
  const mayBeShort = tables.all('bills').some(isHandedBack);
  for (const isPosShift of [true, false]) {
    const shifts = tables.all('shifts').filter(({ shift }) => shift.isPosShift === isPosShift);
    const takings = shifts.flatMap(({ shift }) => shift.shiftPayments);
    const taken = total(
      takings.flatMap(({ paymentTypeId, saleAmount }) => (paymentTypeId === PaymentTypeId.cash ? saleAmount : [])),
    );
    if ((taken < paid && !mayBeShort) || taken > most) {
      yield `the shifts of the ${isPosShift ? 'tills' : 'waiters'} have taken ${taken} in cash, and ${paid} was paid`;
    }
  }
}
