/*
 * Estonian texts for paying through EveryPay with a QR code, which needs a network connection.
 */
import type { FinishedTranslation } from '../key';

/**
 * scanQrToStartPayment uses the polite 'skannige', while qrPaymentInfo speaks to the user as
 * 'hoia'. A payment that comes in later is recorded too.
 */
export const everyPay: FinishedTranslation['everyPay'] = {
  canNotStartOffline: 'EveryPay maksed vajavad võrguühendust',
  scanQrToStartPayment: 'Maksmiseks skannige QR-kood',
  qrPaymentInfo: 'Hoia see aken avatuna, siis sulgub arve pärast maksmist ise. Ka hiljem laekuv makse pannakse kirja.',
  failedToGeneratePaymentQr: 'Makse QR-koodi ei õnnestunud luua. Proovi uuesti.',
  generatingPaymentQr: 'Makse QR-koodi loomine',
  generateQR: 'Loo QR-kood',
};
