/*
 * Arabic texts for scanning products with the camera.
 */
import type { FinishedTranslation } from '../key';

/**
 * `continuousScanDescription` quotes the caption of `finishScan`, so a change to that word has to
 * be made in both.
 */
export const camera: FinishedTranslation['camera'] = {
  useCameraScan: 'مسح المنتجات بالكاميرا',
  convertCameraBarcodeToEan13: 'تحويل باركود UPC-A إلى EAN-13',
  cameraAccessRestricted: 'الكاميرا محظورة. اسمح بها في إعدادات النظام.',
  torch: 'الإضاءة',
  flip: 'الكاميرا الأخرى',
  noCameraFound: 'لا توجد كاميرا',
  continuousScan: 'مسح عدة منتجات متتالية',
  continuousScanDescription: 'تبقى الكاميرا مفتوحة حتى تضغط «تم»',
  finishScan: 'تم',
  noScannedProducts: 'المنتجات الممسوحة تظهر هنا',
  scanWithCamera: 'المسح بالكاميرا',
};
