import type { MouseEvent } from 'react';

/**
 * For fields that select their text when they get the focus: the press that gives it would set the cursor next, and what
 * is typed would end up in the middle of the old text.
 */
export function focusSelected(event: MouseEvent<HTMLElement>): void {
  if (event.button !== 0 || event.currentTarget === document.activeElement) return;
  event.preventDefault();
  event.currentTarget.focus();
}
