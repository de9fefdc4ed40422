/**
 * English wording for paying by EveryPay QR code. It covers the missing network, creating the
 * code, and a payment that arrives after the window was closed.
 */
export const everyPay = {
  canNotStartOffline: 'EveryPay payments need a network connection',
  scanQrToStartPayment: 'Scan the QR code to pay',
  qrPaymentInfo:
    'Keep this window open, so that the invoice closes by itself when paid. A payment that arrives later is still recorded.',
  failedToGeneratePaymentQr: 'The payment QR code could not be created. Try again.',
  generatingPaymentQr: 'Creating the payment QR code',
  generateQR: 'Create QR code',
} as const;
