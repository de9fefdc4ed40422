export const everyPay = {
  canNotStartOffline: 'EveryPay payments need a network connection',
  scanQrToStartPayment: 'Scan the QR code to pay',
  qrPaymentInfo:
    'The invoice closes by itself only while this window is open. A payment that arrives later is still recorded.',
  failedToGeneratePaymentQr: 'The payment QR code could not be created. Try again.',
  generatingPaymentQr: 'Creating the payment QR code',
  generateQR: 'Create QR code',
} as const;
