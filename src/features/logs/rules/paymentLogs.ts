import { PaymentTypeId } from '@/core/constants/enums';
import { PosAction } from '@/core/constants/posActions';
import { precisionRound } from '@/core/utils/numbers';
import type { InvoicePayment } from '@/features/invoice/types';
import type { PosLogRecord } from '../types';
import { composeLog } from './composeLog';

interface CodeAndDescription {
  code: number;
  description: string;
}

const byPaymentType = new Map<number, CodeAndDescription>([
  [PaymentTypeId.cash, { code: PosAction.cashPayment, description: 'Cash payment' }],
  [PaymentTypeId.emv, { code: PosAction.emvPayment, description: 'EMV pay' }],
  [PaymentTypeId.bankTransfer, { code: PosAction.transferPayment, description: 'Bank transfer' }],
  [PaymentTypeId.hotelPay, { code: PosAction.hotelPayment, description: 'Hotel pay' }],
  [PaymentTypeId.discountPayCard, { code: PosAction.discountPaymentcardPayment, description: 'Pay-DiscountCard' }],
  [PaymentTypeId.creditCard, { code: PosAction.creditCardPayment, description: 'Creditcard pay' }],
  [PaymentTypeId.bonusPayment, { code: PosAction.bonusPayment, description: 'Bonuspay' }],
]);

export const getPaymentLogCodeAndDescriptionByPaymentType = (paymentType: number): CodeAndDescription =>
  byPaymentType.get(paymentType) ?? { code: PosAction.customPayment, description: `Payment with ${paymentType}` };

/** A client's card is loaded with money. */
export function getCardLoadingLogCodeAndDescription(
  paymentType: number,
  clientCard: { card?: string | null } | null | undefined,
): CodeAndDescription {
  const card = clientCard?.card ?? '';
  if (paymentType === PaymentTypeId.cash) {
    return { code: PosAction.cardLoadingByCash, description: `Credit card load with cash ${card}` };
  }
  if (paymentType === PaymentTypeId.emv || paymentType === PaymentTypeId.fakeEmv) {
    return { code: PosAction.cardLoadingByBankcard, description: `Credit card load with EMV ${card}` };
  }
  return { code: PosAction.cardLoading, description: `Credit card load with payment type ${paymentType} ${card}` };
}

export interface ConfirmedPayment {
  params: Pick<InvoicePayment, 'paymentType' | 'vxUserId' | 'paymentSum' | 'invoiceRowsCount'>;
  invoiceNo: number;
  cashpointId?: number;
  shiftNo?: number;
  posShift?: number;
}

export function composePaymentLog({
  params,
  invoiceNo,
  cashpointId,
  shiftNo = 0,
  posShift = 0,
}: ConfirmedPayment): PosLogRecord {
  const { code, description } = getPaymentLogCodeAndDescriptionByPaymentType(params.paymentType);
  return composeLog(code, {
    description,
    invoice: invoiceNo,
    vxUserId: params.vxUserId,
    actionSum: params.paymentSum,
    quantity: params.invoiceRowsCount,
    cashpointId,
    shift: shiftNo,
    posShift,
  });
}

export interface AddedTips {
  tipPayments?: readonly Pick<InvoicePayment, 'invoiceNo' | 'vxUserId' | 'posId' | 'paymentSum'>[];
  userShiftNo?: number;
  posShiftNo?: number;
}

export function composeTipLog({ tipPayments = [], userShiftNo, posShiftNo }: AddedTips): PosLogRecord {
  const [first] = tipPayments;
  return composeLog(PosAction.tipPayment, {
    description: 'Tip',
    invoice: first?.invoiceNo,
    vxUserId: first?.vxUserId,
    cashpointId: first?.posId,
    actionSum: precisionRound(
      tipPayments.reduce((sum, { paymentSum }) => sum + paymentSum, 0),
      2,
    ),
    quantity: tipPayments.length,
    shift: userShiftNo,
    posShift: posShiftNo,
  });
}
