/*
 * Latvian texts for cancelling a payment, which offlineError rules out without a network.
 */
import type { FinishedTranslation } from '../key';

/**
 * cancelFail asks to check first whether the money has already been returned, so a new try must
 * not be its opening advice.
 */
export const paymentCancellation: FinishedTranslation['paymentCancellation'] = {
  title: 'Anulēt maksājumu',
  cardPaymentTitle: 'Anulēt kartes maksājumu',
  cardTitle: 'Anulēt maksājumu',
  modalTitle: 'Anulēt maksājumu',
  cancelSuccess: 'Maksājums anulēts',
  cancelFail: 'Neizdevās anulēt maksājumu. Pirms mēģināt vēlreiz, pārbaudiet, vai nauda nav jau atgriezta.',
  paymentCancelConfirmation: 'Maksājums %{paymentSum} rēķinā %{invoiceNo} tiks anulēts. Vai turpināt?',
  offlineError: 'Bez tīkla maksājumus nevar anulēt',
};
