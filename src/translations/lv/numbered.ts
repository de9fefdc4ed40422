import type { FinishedTranslation } from '../key';

/** Things called by their number, or by a name that a table has in its place. */
export const numbered: FinishedTranslation['numbered'] = {
  table: 'Galds %{number}',
  guest: 'Viesis %{number}',
  course: 'Kārta %{number}',
  printedCourse: '%{number}. kārta',
  invoice: 'Rēķins #%{number}',
  newInvoice: 'Jauns rēķins %{number}',
  order: 'Pasūtījums %{number}',
  ticket: 'Biļete %{number}',
};
