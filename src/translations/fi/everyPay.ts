/*
 * Finnish texts for paying through EveryPay by QR code. They tell the user that payments need a
 * connection and that one arriving late is still recorded.
 */
import type { FinishedTranslation } from '../key';

export const everyPay: FinishedTranslation['everyPay'] = {
  canNotStartOffline: 'EveryPay-maksut vaativat verkkoyhteyden',
  scanQrToStartPayment: 'Maksa lukemalla QR-koodi',
  qrPaymentInfo:
    'Pidä tämä ikkuna auki, niin lasku sulkeutuu itsestään, kun se on maksettu. Myös myöhemmin saapuva maksu kirjataan.',
  failedToGeneratePaymentQr: 'Maksun QR-koodia ei voitu luoda. Yritä uudelleen.',
  generatingPaymentQr: 'Luodaan maksun QR-koodia',
  generateQR: 'Luo QR-koodi',
};
