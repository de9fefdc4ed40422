/*
 * Composes the records for payments, card loadings and tips. The facts of a payment type supply
 * the code and the words, with a general pair where they have none, and `composeLog` makes the
 * record out of them.
 */
import { PosAction } from '@/core/constants/posActions';
import type { Actions } from '@/core/store/actions';
import { roundMoney } from '@/core/utils/numbers';
import type { InvoicePayment } from '@/features/invoice/types';
import { paymentFacts } from '@/features/paymentTypes/facts';
import type { LoggedAs } from '@/features/paymentTypes/types';
import type { PosLogRecord } from '../types';
import { composeLog } from './composeLog';

/**
 * The type number goes into the fallback text, as the code alone wouldn't tell such types apart: a
 * type 42 without a `log` gives "Payment with 42".
 */
const getPaymentLogCodeAndDescriptionByPaymentType = (paymentType: number): LoggedAs =>
  paymentFacts(paymentType).log ?? { code: PosAction.customPayment, description: `Payment with ${paymentType}` };

/** A client's card is loaded with money. */
export function getCardLoadingLogCodeAndDescription(
  paymentType: number,
  clientCard: { card?: string | null } | null | undefined,
): LoggedAs {
  const { code, description } = paymentFacts(paymentType).topUpLog ?? {
    code: PosAction.cardLoading,
    description: `Credit card load with payment type ${paymentType}`,
  };
  return { code, description: `${description} ${clientCard?.card ?? ''}` };
}

export interface ConfirmedPayment {
  params: Pick<InvoicePayment, 'paymentType' | 'vxUserId' | 'paymentSum' | 'invoiceRowsCount'>;
  invoiceNo: number;
  cashpointId?: number;
  shiftNo?: number;
  posShift?: number;
}

/**
 * A shift that isn't given is logged as 0, the value for "without one".
 */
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

export function composeTipLog({
  tipPayments,
  userShiftNo,
  posShiftNo,
}: Actions['Payment/ADD_TIP_PAYMENTS']): PosLogRecord {
  // Several tips make one record, with invoice, user and cashpoint taken from the first. An empty
  // list leaves these undefined, with sum and quantity 0. Tips of 0.1 and 0.2 add up to
  // 0.30000000000000004 before `roundMoney`.
  const [first] = tipPayments;
  return composeLog(PosAction.tipPayment, {
    description: 'Tip',
    invoice: first?.invoiceNo,
    vxUserId: first?.vxUserId,
    cashpointId: first?.posId,
    actionSum: roundMoney(tipPayments.reduce((sum, { paymentSum }) => sum + paymentSum, 0)),
    quantity: tipPayments.length,
    shift: userShiftNo,
    posShift: posShiftNo,
  });
}
