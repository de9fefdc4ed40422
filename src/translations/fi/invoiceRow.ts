import type { FinishedTranslation } from '../key';

export const invoiceRow: FinishedTranslation['invoiceRow'] = {
  selectedRowsBulkActions: 'Valitut rivit',
  bulkChangeClient: 'Vaihda vieras',
  bulkChangeCourse: 'Vaihda ruokalaji',
  tellTheCooks: 'Keittiö on jo saanut tilauksen: %{product} (%{place}). Kerro keittiölle itse: %{wishes}',
};
