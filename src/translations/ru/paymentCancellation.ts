/*
 * Russian texts for returning a payment. `cancelFail` asks to check first whether the money has
 * gone back, because a failed answer doesn't prove that it hasn't.
 */
import type { FinishedTranslation } from '../key';

export const paymentCancellation: FinishedTranslation['paymentCancellation'] = {
  title: 'Вернуть оплату',
  cardPaymentTitle: 'Вернуть оплату картой',
  cardTitle: 'Вернуть оплату',
  modalTitle: 'Вернуть оплату',
  cancelSuccess: 'Оплата возвращена',
  cancelFail: 'Не удалось вернуть оплату. Прежде чем пробовать снова, проверьте, не вернулись ли деньги.',
  paymentCancelConfirmation: 'Вернуть оплату %{paymentSum} по счёту %{invoiceNo}?',
  offlineError: 'Без связи оплату вернуть нельзя',
};
