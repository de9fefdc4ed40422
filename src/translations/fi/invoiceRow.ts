/*
 * Finnish texts for bulk actions on chosen invoice rows, and for wishes to pass on to the kitchen
 * after the order has gone.
 */
import type { FinishedTranslation } from '../key';

export const invoiceRow: FinishedTranslation['invoiceRow'] = {
  selectedRowsBulkActions: 'Valitut rivit',
  bulkChangeClient: 'Vaihda vieras',
  bulkChangeCourse: 'Vaihda ruokalaji',
  tellTheCooks: 'Kerro keittiölle: %{wishes} (%{product}, %{place}). Tilaus on siellä jo.',
};
