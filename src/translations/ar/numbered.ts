/*
 * Arabic labels that put a number after a noun, such as a table or an invoice.
 */
import type { FinishedTranslation } from '../key';

export const numbered: FinishedTranslation['numbered'] = {
  table: 'طاولة %{number}',
  guest: 'ضيف %{number}',
  course: 'المرحلة %{number}',
  printedCourse: 'المرحلة %{number}',
  invoice: 'الفاتورة %{number}',
  newInvoice: 'الفاتورة الجديدة %{number}',
  order: 'الطلب %{number}',
  ticket: 'التذكرة %{number}',
};
