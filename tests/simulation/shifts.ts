import { PaymentTypeId } from '@/core/constants/enums';
import { precisionRound } from '@/core/utils/numbers';
import type { Ledger } from './ledger';
import type { World } from './machine';

const total = (sums: readonly number[]): number =>
  precisionRound(
    sums.reduce((all, sum) => all + sum, 0),
    2,
  );

/** Cash that a guest gave and no shift has, or the other way round: whoever counts the drawer is short. */
export function* shiftProblems(
  { office: { tables }, meetings: { unaware }, money }: World,
  { payments }: Ledger,
): Generator<string> {
  const isCash = ({ paymentType }: { paymentType: number }) => paymentType === PaymentTypeId.cash;
  const cashOn = (isVoid: boolean) =>
    total(
      tables.all('bills').flatMap(({ header }) => {
        const inCash = header.canceled === isVoid ? header.payments.filter(isCash) : [];
        return inCash.map(({ paymentSum }) => paymentSum);
      }),
    );
  const paid = cashOn(false);
  // Whoever voided the bill knew nothing of it: it is still in the other drawer.
  const most = total([paid, cashOn(true)]);
  // Two waiters who know nothing of each other may both hand the same money back, or one of them while the other goes on.
  const mayBeShort = [...payments.values()].some(
    ({ invoiceNo, removed }) => removed !== 'no' && unaware.has(invoiceNo),
  );
  // What a bill didn't take any more stands in the shifts alone.
  if ([...payments.values()].some(({ invoiceNo }) => money.wasToldOfRefusal(invoiceNo))) return;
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
