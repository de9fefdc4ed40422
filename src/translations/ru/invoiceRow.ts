import type { FinishedTranslation } from '../key';

export const invoiceRow: FinishedTranslation['invoiceRow'] = {
  selectedRowsBulkActions: 'Выбранные позиции',
  bulkChangeClient: 'Сменить гостя',
  bulkChangeCourse: 'Сменить подачу',
  tellTheCooks: 'Заказ уже на кухне: %{product} (%{place}). Сообщите кухне сами: %{wishes}',
};
