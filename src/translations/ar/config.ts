/*
 * Arabic labels for the till's technical details; the abbreviation API stays in Latin letters.
 */
import type { FinishedTranslation } from '../key';

export const config: FinishedTranslation['config'] = {
  POS: 'نقطة البيع',
  logLevel: 'مستوى السجل',
  connectedDevices: 'الأجهزة المتصلة',
  apiVersion: 'إصدار API',
  appVersion: 'إصدار التطبيق',
  unsentActivities: 'التغييرات غير المرسلة',
  companyName: 'الشركة',
  api: 'API',
  websocketOff: 'التحديثات المباشرة متوقفة',
};
