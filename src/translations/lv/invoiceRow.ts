/*
 * Latvian texts for changing the guest or course of selected rows; tellTheCooks concerns an order
 * already in the kitchen.
 */
import type { FinishedTranslation } from '../key';

export const invoiceRow: FinishedTranslation['invoiceRow'] = {
  selectedRowsBulkActions: 'Atlasītās pozīcijas',
  bulkChangeClient: 'Mainīt viesi',
  bulkChangeCourse: 'Mainīt kārtu',
  tellTheCooks: 'Pasakiet virtuvei: %{wishes} (%{product}, %{place}). Pasūtījums tur jau ir.',
};
