/**
 * Nobody types eight digits into an amount without a pause, and the shortest barcodes of goods have as many. Nor does
 * anybody type letters there: of the code TEA-12 the field would keep a price.
 */
const BARCODE = /^\d{8,}$|[a-z]/i;

type Field = HTMLInputElement & { dataset: { amount: string } };

/** The field for an amount that the keys go to, with what stands in it. */
export function amountInUse(): { field: Field; text: string } | null {
  const field = document.activeElement;
  const isAmount = field instanceof HTMLInputElement && field.dataset.amount !== undefined;
  return isAmount ? { field: field as Field, text: field.value } : null;
}

/** Whether a code was scanned while such a field had the focus: it would sell 29 million kilograms. */
export const isScannedIntoAmount = (code: string): boolean => BARCODE.test(code) && amountInUse() !== null;

/** Puts back what stood in the field, the way the browser itself would: its owner hears of it like of any typed text. */
export function restoreAmount({ field, text }: { field: Field; text: string }): void {
  Object.getOwnPropertyDescriptor(HTMLInputElement.prototype, 'value')?.set?.call(field, text);
  field.dispatchEvent(new Event('input', { bubbles: true }));
}
