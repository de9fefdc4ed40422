/*
 * Arabic wording of the offer to refresh products and prices now or later.
 */
import type { FinishedTranslation } from '../key';

export const dataUpdate: FinishedTranslation['dataUpdate'] = {
  updateAvailable: 'تتوفر بيانات جديدة',
  updateNow: 'التحديث الآن',
  updateLater: 'لاحقًا',
  updateAvailableSubtitle: 'حدّث لتحصل على أحدث المنتجات والأسعار',
};
