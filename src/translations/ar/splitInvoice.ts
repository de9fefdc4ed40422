/*
 * Arabic wording for splitting an invoice by guest or by row, from choosing what to move to
 * confirming.
 */
import type { FinishedTranslation } from '../key';

/**
 * Two texts state limits of a split: something must be moved first, and the current invoice cannot
 * be left empty. The hints for an empty invoice differ by mode, since tapping a guest moves that
 * guest's rows and tapping a row moves one.
 */
export const splitInvoice: FinishedTranslation['splitInvoice'] = {
  splitInvoice: 'تقسيم الفاتورة',
  splitByClients: 'حسب الضيف',
  splitByRows: 'حسب البند',
  selectToSplit: 'حدّد البنود المراد نقلها',
  selectClientsToSplit: 'حدّد الضيوف المراد نقلهم',
  newInvoice: 'فاتورة جديدة',
  currentInvoice: 'الفاتورة الحالية',
  forward: 'التالي',
  back: 'رجوع',
  confirm: 'تقسيم',
  printAndConfirm: 'طباعة وتقسيم',
  splitDisabled: 'انقل شيئًا إلى فاتورة جديدة أولًا',
  emptyInvoice: 'فاتورة فارغة',
  emptyInvoiceInstructionsByClients: 'اضغط على ضيف لنقل بنوده إلى هنا',
  emptyInvoiceInstructionsByRows: 'اضغط على بند لنقله إلى هنا',
  addNextInvoice: 'إضافة فاتورة أخرى',
  splittedInvoicedOnHold: 'اختر الفاتورة التالية',
  mobileConfirmModalTitle: 'هل تريد تقسيم هذه الفاتورة؟',
  currentInvoiceNotEmpty: 'لا يمكن ترك الفاتورة الحالية فارغة',
  moveToNewInvoice: 'نقل إلى فاتورة جديدة',
};
