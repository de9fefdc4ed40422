/*
 * Finnish texts for scanning products with the camera. continuousScanDescription quotes the
 * wording of finishScan, ”Valmis”, so the two have to change together or the hint names a button
 * that isn't there.
 */
import type { FinishedTranslation } from '../key';

export const camera: FinishedTranslation['camera'] = {
  useCameraScan: 'Lue tuotteita kameralla',
  convertCameraBarcodeToEan13: 'Muunna UPC-A-viivakoodit EAN-13-muotoon',
  cameraAccessRestricted: 'Kamera on estetty. Salli se järjestelmän asetuksissa.',
  torch: 'Valo',
  flip: 'Toinen kamera',
  noCameraFound: 'Kameraa ei löytynyt',
  continuousScan: 'Lue useita tuotteita peräkkäin',
  continuousScanDescription: 'Kamera pysyy auki, kunnes painat ”Valmis”',
  finishScan: 'Valmis',
  noScannedProducts: 'Luetut tuotteet näkyvät tässä',
  scanWithCamera: 'Lue kameralla',
};
