import { actionTime } from '@/core/utils/timeStamps';
import { isTip } from '@/features/invoice/rules/payments';
import type { InvoicePayment } from '@/features/invoice/types';
import { paymentFacts } from '@/features/paymentTypes/facts';
import type { ShiftRecord } from '../types';
import { shiftChange } from './changes';
import { shiftsOfSale } from './sums';

/** Who takes the money, and where. */
export interface Taker {
  user: { vxUserId: number; userGid?: number | null } | null;
  cashpoint: { cashpointId: number; salepointId?: number | null } | null;
}

const takenBy = ({ user, cashpoint }: Taker): Partial<ShiftRecord> => ({
  vxUserId: user?.vxUserId ?? 0,
  userGid: user?.userGid ?? 0,
  ...(cashpoint ? { cashpointId: cashpoint.cashpointId } : {}),
  ...(cashpoint?.salepointId ? { salepointId: cashpoint.salepointId } : {}),
});

const soldFor = ({ shiftNo }: ShiftRecord, paymentTypeId: number, saleAmount: number): Partial<ShiftRecord> => ({
  shiftPayments: saleAmount ? [{ shiftNo, paymentTypeId, saleAmount }] : [],
});

/** What a payment adds to a shift. A tip is money in the drawer, but no sale. */
export const generatePaymentShiftObject = (
  shift: ShiftRecord,
  saleAmount: number,
  paymentTypeId: number,
  endsInvoice: boolean,
  user: Taker['user'],
  cashpoint: Taker['cashpoint'],
  isTip = false,
): ShiftRecord =>
  shiftChange(shift, {
    ...takenBy({ user, cashpoint }),
    invoices: endsInvoice ? 1 : 0,
    sale: isTip ? 0 : saleAmount,
    ...soldFor(shift, paymentTypeId, saleAmount),
  });

export const buildPaymentShifts = (
  shifts: readonly ShiftRecord[],
  saleAmount: number,
  paymentTypeId: number,
  endsInvoice: boolean,
  user: Taker['user'],
  cashpoint: Taker['cashpoint'],
): ShiftRecord[] =>
  shiftsOfSale(shifts, user?.vxUserId ?? 0).map((shift) =>
    generatePaymentShiftObject(shift, saleAmount, paymentTypeId, endsInvoice, user, cashpoint),
  );

type Booked = Pick<InvoicePayment, 'paymentType' | 'paymentSum' | 'paymentTypeDto' | 'fromWeb'>;

/** Takes off what the payment had added. Bonus money never counted, and web payments only do once their bill ends. */
export function cancellationShifts(shifts: readonly ShiftRecord[], payment: Booked, taker: Taker): ShiftRecord[] {
  if (paymentFacts(payment.paymentType).isPriceCut || payment.fromWeb) return [];
  const amount = -payment.paymentSum || 0;
  return shiftsOfSale(shifts, taker.user?.vxUserId ?? 0).map((shift) =>
    shiftChange(shift, {
      ...takenBy(taker),
      userGid: shift.userGid,
      sale: isTip(payment) ? 0 : amount,
      ...soldFor(shift, payment.paymentType, amount),
    }),
  );
}

/** Web payments count in the shifts in which their bill ends. `records` are changes of those shifts. */
export const webPaymentShifts = (payments: readonly Booked[], records: readonly ShiftRecord[]): ShiftRecord[] =>
  payments
    .filter(({ fromWeb }) => fromWeb)
    .flatMap((payment) =>
      records.map((record) => ({
        ...record,
        invoices: 0,
        sale: isTip(payment) ? 0 : payment.paymentSum,
        actionTime: actionTime(),
        ...soldFor(record, payment.paymentType, payment.paymentSum),
      })),
    );

/** What loading a client's card with money adds to a shift. */
export const generateClientCardTopUpShiftObject = (
  shift: ShiftRecord,
  amount: number,
  paymentTypeId: number,
  user: Taker['user'],
  cashpoint: Taker['cashpoint'],
): ShiftRecord => {
  const sum = paymentFacts(paymentTypeId).topUpSum ?? 'loadingWithX';
  return shiftChange(shift, {
    ...takenBy({ user, cashpoint }),
    loadingWithCash: 0,
    loadingWithBankcard: 0,
    loadingWithX: 0,
    [sum]: amount,
    voidInvCount: 0,
    voidInvSum: 0,
  });
};
