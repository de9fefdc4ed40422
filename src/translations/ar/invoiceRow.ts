import type { FinishedTranslation } from '../key';

export const invoiceRow: FinishedTranslation['invoiceRow'] = {
  selectedRowsBulkActions: 'البنود المحددة',
  bulkChangeClient: 'تغيير الضيف',
  bulkChangeCourse: 'تغيير المرحلة',
  tellTheCooks: 'الطلب لدى المطبخ بالفعل: %{product} (%{place}). أبلغ المطبخ بنفسك: %{wishes}',
};
