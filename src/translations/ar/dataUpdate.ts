import type { Translation } from '../key';

export const dataUpdate: Translation['dataUpdate'] = {
  updateAvailable: 'تتوفر بيانات جديدة',
  updateNow: 'التحديث الآن',
  updateLater: 'لاحقًا',
  updateAvailableSubtitle: 'حدّث لتحصل على أحدث المنتجات والأسعار',
};
