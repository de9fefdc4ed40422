/*
 * Arabic texts for updating the app: the offer, the progress, a failure and the update track.
 */
import type { FinishedTranslation } from '../key';

/**
 * `%{version}` is a placeholder for the version number and must stay as it is in both texts.
 */
export const appUpdate: FinishedTranslation['appUpdate'] = {
  appUpdateAvailable: 'يتوفر تحديث',
  download: 'تنزيل',
  later: 'لاحقًا',
  installedVersion: 'الإصدار المثبّت: %{version}',
  latestVersion: 'الإصدار الجديد: %{version}',
  updateAndRestart: 'التحديث وإعادة التشغيل',
  installOnNextStart: 'التثبيت عند التشغيل التالي',
  downloading: 'جارٍ تنزيل التحديث',
  updateError: 'تعذّر التحديث. ستعيد نقطة البيع المحاولة لاحقًا.',
  updateTrack: 'قناة التحديث',
  tempTrack: 'القناة المؤقتة',
  tempTrackExpiry: 'نهاية القناة المؤقتة',
  notSet: 'غير محدد',
  unknown: 'غير معروف',
};
