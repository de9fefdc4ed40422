/*
 * Estonian texts for changing the guest or course of the selected rows.
 */
import type { FinishedTranslation } from '../key';

/**
 * tellTheCooks is for an order already in the kitchen, so the wishes have to be passed on by word.
 */
export const invoiceRow: FinishedTranslation['invoiceRow'] = {
  selectedRowsBulkActions: 'Valitud read',
  bulkChangeClient: 'Muuda külalist',
  bulkChangeCourse: 'Muuda käiku',
  tellTheCooks: 'Anna köögile teada: %{wishes} (%{product}, %{place}). Tellimus on juba köögis.',
};
