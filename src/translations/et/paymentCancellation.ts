/*
 * Estonian texts for reversing a payment, which cannot be done offline.
 */
import type { FinishedTranslation } from '../key';

/**
 * cancelFail asks the cashier to check whether the money went back before trying again, since a
 * reported failure does not prove that nothing was returned.
 */
export const paymentCancellation: FinishedTranslation['paymentCancellation'] = {
  title: 'Tühista makse',
  cardPaymentTitle: 'Tühista kaardimakse',
  cardTitle: 'Tühista makse',
  modalTitle: 'Makse tühistamine',
  cancelSuccess: 'Makse tühistatud',
  cancelFail: 'Makset ei õnnestunud tühistada. Enne uuesti proovimist kontrolli, kas raha läks tagasi.',
  paymentCancelConfirmation: 'Kas tühistada makse %{paymentSum} arvel %{invoiceNo}?',
  offlineError: 'Võrguühenduseta ei saa makseid tühistada',
};
