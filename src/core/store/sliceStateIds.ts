/** Kept with each of these slices, so that a later version can tell how the one that it finds was laid out. */
export const sliceStateIds = {
  invoiceRows: 0,
  invoices: 0,
  products: 0,
  tables: 0,
  user: 0,
  mealCourses: 0,
  messages: 0,
  config: 0,
  localConfig: 0,
  logs: 0,
  shifts: 0,
  barcodes: 0,
} as const;
