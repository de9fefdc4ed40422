/*
 * Latvian texts for splitting an invoice by guests or by rows, with parts moved from the current
 * invoice to new ones.
 */
import type { FinishedTranslation } from '../key';

/**
 * The hints for an empty invoice follow the way of splitting: one asks to choose a guest, the
 * other to press a row. splitDisabled asks to move something first, while currentInvoiceNotEmpty
 * forbids moving everything away.
 */
export const splitInvoice: FinishedTranslation['splitInvoice'] = {
  splitInvoice: 'Sadalīt rēķinu',
  splitByClients: 'Pa viesiem',
  splitByRows: 'Pa pozīcijām',
  selectToSplit: 'Atlasiet pārceļamās pozīcijas',
  selectClientsToSplit: 'Atlasiet pārceļamos viesus',
  newInvoice: 'Jauns rēķins',
  currentInvoice: 'Pašreizējais rēķins',
  forward: 'Tālāk',
  back: 'Atpakaļ',
  confirm: 'Sadalīt',
  printAndConfirm: 'Drukāt un sadalīt',
  splitDisabled: 'Vispirms kaut ko pārceliet uz jaunu rēķinu',
  emptyInvoice: 'Tukšs rēķins',
  emptyInvoiceInstructionsByClients: 'Izvēlieties viesi, lai pārceltu šurp viņa pozīcijas',
  emptyInvoiceInstructionsByRows: 'Nospiediet pozīciju, lai pārceltu to šurp',
  addNextInvoice: 'Pievienot vēl vienu rēķinu',
  splittedInvoicedOnHold: 'Izvēlieties nākamo rēķinu',
  mobileConfirmModalTitle: 'Vai sadalīt šo rēķinu?',
  currentInvoiceNotEmpty: 'Pašreizējais rēķins nevar palikt tukšs',
  moveToNewInvoice: 'Pārcelt uz jaunu rēķinu',
};
