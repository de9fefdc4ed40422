import type { FinishedTranslation } from '../key';

/** Things called by their number, or by a name that a table has in its place. */
export const numbered: FinishedTranslation['numbered'] = {
  table: 'Pöytä %{number}',
  guest: 'Vieras %{number}',
  course: 'Ruokalaji %{number}',
  printedCourse: '%{number}. ruokalaji',
  invoice: 'Lasku %{number}',
  newInvoice: 'Uusi lasku %{number}',
  order: 'Tilaus %{number}',
  ticket: 'Lippu %{number}',
};
