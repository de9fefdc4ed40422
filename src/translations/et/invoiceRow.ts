import type { FinishedTranslation } from '../key';

export const invoiceRow: FinishedTranslation['invoiceRow'] = {
  selectedRowsBulkActions: 'Valitud read',
  bulkChangeClient: 'Muuda külalist',
  bulkChangeCourse: 'Muuda käiku',
};
