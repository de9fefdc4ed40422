/*
 * Russian texts for paying with EveryPay by a QR code. `qrPaymentInfo` says why the window should
 * stay open: the invoice then closes by itself, while a late payment is still recorded.
 */
import type { FinishedTranslation } from '../key';

export const everyPay: FinishedTranslation['everyPay'] = {
  canNotStartOffline: 'Для оплаты EveryPay нужна связь',
  scanQrToStartPayment: 'Сканируйте QR-код, чтобы оплатить',
  qrPaymentInfo:
    'Не закрывайте это окно, чтобы после оплаты счёт закрылся сам. Если оплата придёт позже, она всё равно запишется.',
  failedToGeneratePaymentQr: 'Не удалось создать QR-код для оплаты. Попробуйте ещё раз.',
  generatingPaymentQr: 'Создаётся QR-код для оплаты',
  generateQR: 'Создать QR-код',
};
