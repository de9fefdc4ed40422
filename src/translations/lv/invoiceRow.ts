import type { FinishedTranslation } from '../key';

export const invoiceRow: FinishedTranslation['invoiceRow'] = {
  selectedRowsBulkActions: 'Atlasītās pozīcijas',
  bulkChangeClient: 'Mainīt viesi',
  bulkChangeCourse: 'Mainīt kārtu',
  tellTheCooks: 'Virtuve jau ir saņēmusi: %{product} (%{place}). Pasakiet virtuvei mutiski: %{wishes}',
};
