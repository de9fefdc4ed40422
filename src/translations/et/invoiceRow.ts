import type { FinishedTranslation } from '../key';

export const invoiceRow: FinishedTranslation['invoiceRow'] = {
  selectedRowsBulkActions: 'Valitud read',
  bulkChangeClient: 'Muuda külalist',
  bulkChangeCourse: 'Muuda käiku',
  tellTheCooks: 'Köök on selle juba saanud: %{product} (%{place}). Anna köögile ise teada: %{wishes}',
};
