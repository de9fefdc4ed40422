/*
 * Finnish texts for splitting an invoice by guests or by rows, with separate instructions for the
 * two ways.
 */
import type { FinishedTranslation } from '../key';

/**
 * splitDisabled and currentInvoiceNotEmpty state the two limits of a split: something has to move
 * to the new invoice, and the current one can't be left empty.
 */
export const splitInvoice: FinishedTranslation['splitInvoice'] = {
  splitInvoice: 'Jaa lasku',
  splitByClients: 'Vieraittain',
  splitByRows: 'Riveittäin',
  selectToSplit: 'Valitse siirrettävät rivit',
  selectClientsToSplit: 'Valitse siirrettävät vieraat',
  newInvoice: 'Uusi lasku',
  currentInvoice: 'Nykyinen lasku',
  forward: 'Seuraava',
  back: 'Takaisin',
  confirm: 'Jaa',
  printAndConfirm: 'Tulosta ja jaa',
  splitDisabled: 'Siirrä ensin jotain uudelle laskulle',
  emptyInvoice: 'Tyhjä lasku',
  emptyInvoiceInstructionsByClients: 'Siirrä vieraan rivit tänne painamalla vierasta',
  emptyInvoiceInstructionsByRows: 'Siirrä rivi tänne painamalla sitä',
  addNextInvoice: 'Lisää lasku',
  splittedInvoicedOnHold: 'Valitse seuraava lasku',
  mobileConfirmModalTitle: 'Jaetaanko lasku?',
  currentInvoiceNotEmpty: 'Nykyistä laskua ei voi jättää tyhjäksi',
  moveToNewInvoice: 'Siirrä uudelle laskulle',
};
