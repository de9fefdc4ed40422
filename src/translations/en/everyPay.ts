export const everyPay = {
  canNotStartOffline: 'Can not start offline',
  scanQrToStartPayment: 'Scan qr to start payment',
  qrPaymentInfo: 'Qr payment info',
  failedToGeneratePaymentQr: 'Failed to generate payment qr',
  generatingPaymentQr: 'Generating payment qr',
  generateQR: 'Generate qr',
} as const;
