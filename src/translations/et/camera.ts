/*
 * Estonian texts for scanning products with the camera, one at a time or several in a row.
 */
import type { FinishedTranslation } from '../key';

/**
 * continuousScanDescription quotes the finishScan label 'Valmis', so a change to one needs the
 * same change in the other.
 */
export const camera: FinishedTranslation['camera'] = {
  useCameraScan: 'Skanni tooteid kaameraga',
  convertCameraBarcodeToEan13: 'Teisenda UPC-A triipkoodid EAN-13-ks',
  cameraAccessRestricted: 'Kaamera kasutamine on keelatud. Luba see süsteemi sätetes.',
  torch: 'Valgus',
  flip: 'Teine kaamera',
  noCameraFound: 'Kaamerat ei leitud',
  continuousScan: 'Skanni mitu toodet järjest',
  continuousScanDescription: 'Kaamera jääb avatuks, kuni vajutad „Valmis“',
  finishScan: 'Valmis',
  noScannedProducts: 'Skannitud tooted ilmuvad siia',
  scanWithCamera: 'Skanni kaameraga',
};
