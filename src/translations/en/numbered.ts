/** Things called by their number, or by a name that a table has in its place. */
export const numbered = {
  table: 'Table %{number}',
  guest: 'Guest %{number}',
  course: 'Course %{number}',
  printedCourse: '%{number}. Course',
  invoice: 'Invoice #%{number}',
  newInvoice: 'New invoice %{number}',
  order: 'Order %{number}',
  ticket: 'Ticket %{number}',
} as const;
