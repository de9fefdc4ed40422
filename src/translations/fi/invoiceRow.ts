import type { FinishedTranslation } from '../key';

export const invoiceRow: FinishedTranslation['invoiceRow'] = {
  selectedRowsBulkActions: 'Valitut rivit',
  bulkChangeClient: 'Vaihda vieras',
  bulkChangeCourse: 'Vaihda ruokalaji',
};
