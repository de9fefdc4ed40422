/*
 * Russian texts for splitting an invoice by guests or by rows. Names with `Clients` and `Rows` are
 * pairs for these two ways.
 */
import type { FinishedTranslation } from '../key';

/**
 * Two rules show in the texts: something must be moved before the split can be made, and the
 * current invoice may not be left empty.
 */
export const splitInvoice: FinishedTranslation['splitInvoice'] = {
  splitInvoice: 'Разделить счёт',
  splitByClients: 'По гостям',
  splitByRows: 'По позициям',
  selectToSplit: 'Отметьте, какие позиции перенести',
  selectClientsToSplit: 'Отметьте, каких гостей перенести',
  newInvoice: 'Новый счёт',
  currentInvoice: 'Текущий счёт',
  forward: 'Далее',
  back: 'Назад',
  confirm: 'Разделить',
  printAndConfirm: 'Напечатать и разделить',
  splitDisabled: 'Сначала перенесите что-нибудь в новый счёт',
  emptyInvoice: 'Пустой счёт',
  emptyInvoiceInstructionsByClients: 'Нажмите на гостя, чтобы перенести сюда его позиции',
  emptyInvoiceInstructionsByRows: 'Нажмите на позицию, чтобы перенести её сюда',
  addNextInvoice: 'Добавить ещё счёт',
  splittedInvoicedOnHold: 'Выберите следующий счёт',
  mobileConfirmModalTitle: 'Разделить этот счёт?',
  currentInvoiceNotEmpty: 'Текущий счёт не может остаться пустым',
  moveToNewInvoice: 'Перенести в новый счёт',
};
