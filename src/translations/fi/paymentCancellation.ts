/*
 * Finnish texts for voiding a payment. cancelFail asks the user to check whether the money came
 * back before retrying, since a failure doesn't prove that nothing was refunded.
 */
import type { FinishedTranslation } from '../key';

export const paymentCancellation: FinishedTranslation['paymentCancellation'] = {
  title: 'Mitätöi maksu',
  cardPaymentTitle: 'Mitätöi korttimaksu',
  cardTitle: 'Mitätöi maksu',
  modalTitle: 'Mitätöi maksu',
  cancelSuccess: 'Maksu mitätöity',
  cancelFail: 'Maksua ei voitu mitätöidä. Tarkista, palautuiko raha, ennen kuin yrität uudelleen.',
  paymentCancelConfirmation: 'Mitätöidäänkö laskun %{invoiceNo} maksu %{paymentSum}?',
  offlineError: 'Maksuja ei voi mitätöidä ilman verkkoyhteyttä',
};
