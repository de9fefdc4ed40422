/** The user has chosen a receipt printer. */
export const setLastReceiptPrinterRowId = (rowId: number | null) =>
  ({ type: 'Devices/SET_LAST_RECEIPT_PRINTER_ROW_ID', rowId }) as const;
