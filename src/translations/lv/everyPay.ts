/*
 * Latvian texts for EveryPay payments by QR code, which need a network connection.
 */
import type { FinishedTranslation } from '../key';

/**
 * qrPaymentInfo asks to keep the window open so that the invoice closes by itself; a later payment
 * is still recorded.
 */
export const everyPay: FinishedTranslation['everyPay'] = {
  canNotStartOffline: 'EveryPay maksājumiem vajadzīgs tīkla savienojums',
  scanQrToStartPayment: 'Noskenējiet QR kodu, lai maksātu',
  qrPaymentInfo:
    'Atstājiet šo logu atvērtu, lai pēc samaksas rēķins aizvērtos pats. Arī vēlāk saņemts maksājums tiks reģistrēts.',
  failedToGeneratePaymentQr: 'Neizdevās izveidot maksājuma QR kodu. Mēģiniet vēlreiz.',
  generatingPaymentQr: 'Veido maksājuma QR kodu',
  generateQR: 'Izveidot QR kodu',
};
