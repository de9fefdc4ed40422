/*
 * Arabic wording for bulk changes to selected invoice rows.
 */
import type { FinishedTranslation } from '../key';

/**
 * In tellTheCooks, %{wishes} must lie within the first 45 characters.
 */
export const invoiceRow: FinishedTranslation['invoiceRow'] = {
  selectedRowsBulkActions: 'البنود المحددة',
  bulkChangeClient: 'تغيير الضيف',
  bulkChangeCourse: 'تغيير المرحلة',
  tellTheCooks: 'أبلغ المطبخ: %{wishes} (%{product}، %{place}). الطلب لديه بالفعل.',
};
