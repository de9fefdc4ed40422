/*
 * Russian texts for actions on several selected invoice rows, and for wishes that the kitchen must
 * be told in person.
 */
import type { FinishedTranslation } from '../key';

export const invoiceRow: FinishedTranslation['invoiceRow'] = {
  selectedRowsBulkActions: 'Выбранные позиции',
  bulkChangeClient: 'Сменить гостя',
  bulkChangeCourse: 'Сменить подачу',
  tellTheCooks: 'Сообщите кухне: %{wishes} (%{product}, %{place}). Заказ уже там.',
};
