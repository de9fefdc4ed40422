/*
 * Arabic wording for changes that got stuck on their way to the back office.
 */
import type { FinishedTranslation } from '../key';

/**
 * confirmDelete must say that a deleted change never arrives.
 */
export const offline: FinishedTranslation['offline'] = {
  buttonTitle: 'التغييرات المتعثرة',
  title: 'التغييرات المتعثرة',
  editAction: 'تعديل التغيير',
  noFailingActions: 'لا توجد تغييرات متعثرة',
  confirmDelete: 'هل تريد حذف هذا التغيير؟ لن يصل أبدًا إلى لوحة التحكم.',
  missingNetworkNotification: 'هذا يحتاج إلى اتصال بالشبكة',
};
