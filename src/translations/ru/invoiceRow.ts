import type { FinishedTranslation } from '../key';

export const invoiceRow: FinishedTranslation['invoiceRow'] = {
  selectedRowsBulkActions: 'Выбранные позиции',
  bulkChangeClient: 'Сменить гостя',
  bulkChangeCourse: 'Сменить подачу',
};
