export const camera = {
  useCameraScan: 'Use camera scan',
  convertCameraBarcodeToEan13: 'Convert camera barcode to ean13',
  cameraAccessRestricted: 'Camera access restricted',
  noCameraFound: 'No camera found',
  continuousScan: 'Continuous scan',
  continuousScanDescription: 'Continuous scan description',
  finishScan: 'Finish scan',
  noScannedProducts: 'No scanned products',
  scanWithCamera: 'Scan with camera',
} as const;
