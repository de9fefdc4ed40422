type Field = HTMLInputElement | HTMLTextAreaElement;

export interface FieldInUse {
  field: Field;
  text: string;
  /** The next key replaces it. */
  marked: [start: number | null, end: number | null];
}

/** The field that the keys go to, with what stands in it. */
export function fieldInUse(): FieldInUse | null {
  const field = document.activeElement;
  const isField = field instanceof HTMLInputElement || field instanceof HTMLTextAreaElement;
  return isField ? { field, text: field.value, marked: [field.selectionStart, field.selectionEnd] } : null;
}

/** What is typed there is looked for as a whole. */
export const isSearch = (field: Field): boolean => field.getAttribute('enterkeyhint') === 'search';

/** Puts back what stood in the field, the way the browser itself would: its owner hears of it like of any typed text. */
export function restoreField({ field, text }: Omit<FieldInUse, 'marked'>): void {
  // React has a setter of its own on the field, and takes what is set by that for its own doing.
  Object.getOwnPropertyDescriptor(Object.getPrototypeOf(field), 'value')?.set?.call(field, text);
  field.dispatchEvent(new Event('input', { bubbles: true }));
}

/** As if nothing had been typed since. */
export function undoTyping(before: FieldInUse): void {
  restoreField(before);
  before.field.setSelectionRange(...before.marked);
}
