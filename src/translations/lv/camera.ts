/*
 * Latvian texts for scanning goods with the camera, singly or several in a row.
 */
import type { FinishedTranslation } from '../key';

/**
 * continuousScanDescription quotes the caption of finishScan, Gatavs, so the two must change
 * together.
 */
export const camera: FinishedTranslation['camera'] = {
  useCameraScan: 'Skenēt preces ar kameru',
  convertCameraBarcodeToEan13: 'Pārveidot UPC-A svītrkodus par EAN-13',
  cameraAccessRestricted: 'Kamera ir bloķēta. Atļaujiet to sistēmas iestatījumos.',
  torch: 'Gaisma',
  flip: 'Otra kamera',
  noCameraFound: 'Kamera nav atrasta',
  continuousScan: 'Skenēt vairākas preces pēc kārtas',
  continuousScanDescription: 'Kamera paliek atvērta, līdz nospiedīsiet „Gatavs”',
  finishScan: 'Gatavs',
  noScannedProducts: 'Šeit parādīsies noskenētās preces',
  scanWithCamera: 'Skenēt ar kameru',
};
