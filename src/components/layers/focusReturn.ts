import { isTextField } from '@/core/platform/keyboard';
import { getTopLayer, isOpen } from './layerStack';

export const LAYER_MARK = { 'data-layer': '' };

/** What had the focus when a layer opened, by the layer's root. */
const focusedBefore = new WeakMap<Element, Element | null>();

/** A text field would bring the on-screen keyboard back over half of the page. */
const bringsKeyboard = (element: Element): boolean =>
  isTextField(element) && window.matchMedia?.('(pointer: coarse)').matches === true;

function tryFocus(element: HTMLElement): boolean {
  if (!bringsKeyboard(element)) element.focus({ preventScroll: true });
  return document.activeElement === element;
}

/** For what hears the keys in place of its layer. */
export const TAKES_FOCUS = { 'data-takes-focus': '' };

/** The layer itself takes the focus, not its first button: a scanner ends with Enter, which must not confirm anything. */
export function takeFocus(root: HTMLElement, before: Element | null): void {
  focusedBefore.set(root, before);
  if (root.contains(document.activeElement)) return;
  const first = root.querySelector<HTMLElement>('[data-takes-focus]') ?? root;
  first.focus({ preventScroll: true });
}

/**
 * Gives the focus back to what had it when the layer opened, unless somebody has taken it meanwhile. Where that has gone
 * with a layer of its own, the focus goes on to what had it before that one.
 */
export function giveFocusBack(root: HTMLElement): void {
  const holder = document.activeElement;
  if (isOpen(root)) return;
  if (holder && holder !== document.body && !root.contains(holder)) return;
  let next = focusedBefore.get(root);
  // Two dialogs that were each opened from the other would send the focus round for ever.
  const seen = new Set<Element>();
  while (next instanceof HTMLElement && !seen.has(next)) {
    if (tryFocus(next)) return;
    seen.add(next);
    const lostWith = next.closest('[data-layer]');
    next = lostWith ? focusedBefore.get(lostWith) : null;
  }
  getTopLayer()?.root.focus({ preventScroll: true });
}
