import { useSyncExternalStore } from 'react';

/** Smaller changes come from the browser's own bars. */
const LEAST_HEIGHT = 80;

/** The browser shrinks what is visible, not the page, when the keyboard comes up; a floating one shrinks nothing. */
function measure(): number {
  const visible = window.visualViewport;
  if (visible?.scale !== 1) return 0;
  const covered = Math.round(window.innerHeight - visible.height - visible.offsetTop);
  return covered < LEAST_HEIGHT ? 0 : covered;
}

const listeners = new Set<() => void>();
let height = 0;

function onResize(): void {
  const measured = measure();
  if (measured === height) return;
  height = measured;
  for (const changed of [...listeners]) changed();
}

/** Calls the listener whenever the on-screen keyboard comes, goes or changes its height. */
export function onKeyboardChange(changed: () => void): () => void {
  if (!listeners.size) {
    height = measure();
    window.visualViewport?.addEventListener('resize', onResize);
  }
  listeners.add(changed);
  return () => {
    listeners.delete(changed);
    if (!listeners.size) window.visualViewport?.removeEventListener('resize', onResize);
  };
}

/** How much of the window's lower end the on-screen keyboard covers. */
export const useKeyboardHeight = (): number => useSyncExternalStore(onKeyboardChange, () => height);

export const isTextField = (element: Element | null): element is HTMLElement =>
  element?.matches('input, textarea, [contenteditable]') ?? false;

/** The keyboard's own "done" only sends Enter: while the field has the focus, the keyboard covers half of the page. */
export function dismissKeyboard(field: HTMLElement): void {
  if (measure() > 0) field.blur();
}
