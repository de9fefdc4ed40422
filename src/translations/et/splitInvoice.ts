/*
 * Estonian texts for splitting an invoice by guest or by row, with the chosen part moved to one or
 * more other invoices.
 */
import type { FinishedTranslation } from '../key';

/**
 * The wording carries two rules: something must be moved before the split (splitDisabled), and the
 * current invoice may not end up empty (currentInvoiceNotEmpty). Of five rows, then, one to four
 * can move.
 */
export const splitInvoice: FinishedTranslation['splitInvoice'] = {
  splitInvoice: 'Jaga arve',
  splitByClients: 'Külaliste kaupa',
  splitByRows: 'Ridade kaupa',
  selectToSplit: 'Vali read, mida teisele arvele viia',
  selectClientsToSplit: 'Vali külalised, keda teisele arvele viia',
  newInvoice: 'Uus arve',
  currentInvoice: 'Praegune arve',
  forward: 'Edasi',
  back: 'Tagasi',
  confirm: 'Jaga',
  printAndConfirm: 'Prindi ja jaga',
  splitDisabled: 'Vii enne midagi uuele arvele',
  emptyInvoice: 'Tühi arve',
  emptyInvoiceInstructionsByClients: 'Vajuta külalisele, et tema read siia tuua',
  emptyInvoiceInstructionsByRows: 'Vajuta reale, et see siia tuua',
  addNextInvoice: 'Lisa veel üks arve',
  splittedInvoicedOnHold: 'Vali järgmine arve',
  mobileConfirmModalTitle: 'Kas jagada see arve?',
  currentInvoiceNotEmpty: 'Praegune arve ei saa tühjaks jääda',
  moveToNewInvoice: 'Vii uuele arvele',
};
