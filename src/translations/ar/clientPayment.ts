/*
 * Arabic texts for payments tied to a client, with the reasons for refusing one.
 */
import type { FinishedTranslation } from '../key';

/**
 * `%{maxSum}` stands for the available balance and must keep its name.
 */
export const clientPayment: FinishedTranslation['clientPayment'] = {
  bonusTitle: 'رصيد المكافآت',
  creditCardTitle: 'حساب العميل',
  discountPayCardTitle: 'بطاقة العميل',
  bankTransferTitle: 'تحويل بنكي',
  noClientCard: 'اختر بطاقة عميل أولًا',
  noCompany: 'اختر شركة أولًا',
  notEnoughBalance: 'رصيد بطاقة العميل لا يكفي. المتاح: %{maxSum}',
  paymentTooLarge: 'المبلغ أكبر من المتبقي للدفع',
  paymentCantBeNegativeOrZero: 'أدخل مبلغًا أكبر من 0',
};
