import type { Translation } from '../key';

export const invoiceRow: Translation['invoiceRow'] = {
  selectedRowsBulkActions: 'البنود المحددة',
  bulkChangeClient: 'تغيير الضيف',
  bulkChangeCourse: 'تغيير المرحلة',
};
