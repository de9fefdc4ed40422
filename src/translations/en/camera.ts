/**
 * English wording for scanning products with the camera. continuousScanDescription tells the user
 * to press Done, which is the text of finishScan, so the two have to change together.
 */
export const camera = {
  useCameraScan: 'Scan products with the camera',
  convertCameraBarcodeToEan13: 'Convert UPC-A barcodes to EAN-13',
  cameraAccessRestricted: 'The camera is blocked. Allow it in the system settings.',
  torch: 'Light',
  flip: 'Other camera',
  noCameraFound: 'No camera found',
  continuousScan: 'Scan several products in a row',
  continuousScanDescription: 'The camera stays open until you press Done',
  finishScan: 'Done',
  noScannedProducts: 'Scanned products appear here',
  scanWithCamera: 'Scan with camera',
} as const;
