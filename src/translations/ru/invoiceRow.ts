import type { Translation } from '../key';

export const invoiceRow: Translation['invoiceRow'] = {
  selectedRowsBulkActions: 'Выбранные позиции',
  bulkChangeClient: 'Сменить гостя',
  bulkChangeCourse: 'Сменить подачу',
};
