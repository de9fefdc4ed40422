/*
 * Russian texts for scanning goods with the camera, singly or in a row.
 */
import type { FinishedTranslation } from '../key';

/**
 * continuousScanDescription quotes the caption of finishScan, Готово, so a new wording has to go
 * into both.
 */
export const camera: FinishedTranslation['camera'] = {
  useCameraScan: 'Сканировать товары камерой',
  convertCameraBarcodeToEan13: 'Преобразовывать штрихкоды UPC-A в EAN-13',
  cameraAccessRestricted: 'Нет доступа к камере. Разрешите его в настройках системы.',
  torch: 'Свет',
  flip: 'Другая камера',
  noCameraFound: 'Камера не найдена',
  continuousScan: 'Сканировать товары подряд',
  continuousScanDescription: 'Камера не закроется, пока вы не нажмёте «Готово»',
  finishScan: 'Готово',
  noScannedProducts: 'Здесь появятся отсканированные товары',
  scanWithCamera: 'Сканировать камерой',
};
