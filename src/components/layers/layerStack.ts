import { tabbable } from 'tabbable';
import { onBackPress } from '@/core/platform/backPress';

/** Escape or the back key, or a press beside what the layer shows. */
export type Dismissal = 'key' | 'press';

/** Whatever lies over the page and takes its place until it is closed: a dialog, a sheet, a drawer, a menu. */
export interface OpenLayer {
  /** A child of the document's body. */
  root: HTMLElement;
  /** The ids of the layers from which this one was opened, the outermost first, and its own at the end. */
  path: readonly string[];
  /** Over all of a lower rank, also those that open later, as a sheet does again when a tablet is turned. */
  rank: number;
  /** A layer that wants an answer does nothing here. */
  dismiss(how: Dismissal): void;
}

/** For what stays in reach over every layer, such as the toasts. */
export const ABOVE_LAYERS = { 'data-above-layers': '' };

const FIRST_Z_INDEX = 1000;

const layers: OpenLayer[] = [];
let stopListening: (() => void) | null = null;

export const isAbove = (element: Element): boolean => element.closest('[data-above-layers]') !== null;

/**
 * Only the top layer is there for a screen reader, as it is for the finger, since its root covers the window. The `inert`
 * attribute would say the same, but costs a new style of every element of the page, twice for each dialog.
 */
function arrange(): void {
  const top = layers.at(-1)?.root;
  for (const [index, { root }] of layers.entries()) root.style.zIndex = String(FIRST_Z_INDEX + index);
  for (const child of document.body.children) {
    if (isAbove(child)) continue;
    if (top && child !== top) child.setAttribute('aria-hidden', 'true');
    else child.removeAttribute('aria-hidden');
  }
}

/** A field that focuses itself does so before its layer is among the open ones. */
function isOpening(element: Element): boolean {
  const root = element.closest('[data-layer]:not([data-closed])');
  return root !== null && layers.every((layer) => layer.root !== root);
}

/** A screen below may put the focus into one of its fields at any time; what is typed still belongs to the top layer. */
function onFocusIn({ target, relatedTarget }: FocusEvent): void {
  const root = layers.at(-1)?.root;
  if (!root || !(target instanceof Element) || root.contains(target) || isAbove(target) || isOpening(target)) return;
  const before = relatedTarget instanceof HTMLElement && root.contains(relatedTarget) ? relatedTarget : root;
  before.focus({ preventScroll: true });
}

function keepFocusInside(event: KeyboardEvent, root: HTMLElement): void {
  const stops = tabbable(root);
  const from = document.activeElement;
  const onward = event.shiftKey ? Node.DOCUMENT_POSITION_PRECEDING : Node.DOCUMENT_POSITION_FOLLOWING;
  const staysInside = root.contains(from) && stops.some((stop) => (from?.compareDocumentPosition(stop) ?? 0) & onward);
  if (staysInside) return;
  event.preventDefault();
  stops.at(event.shiftKey ? -1 : 0)?.focus();
}

function onKeyDown(event: KeyboardEvent): void {
  const top = layers.at(-1);
  if (!top || event.defaultPrevented || event.isComposing) return;
  if (event.key === 'Tab') keepFocusInside(event, top.root);
  if (event.key !== 'Escape') return;
  event.preventDefault();
  top.dismiss('key');
}

function listen(): () => void {
  document.addEventListener('keydown', onKeyDown);
  document.addEventListener('focusin', onFocusIn);
  const stopBackPresses = onBackPress(() => {
    layers.at(-1)?.dismiss('key');
    return true;
  });
  return () => {
    document.removeEventListener('keydown', onKeyDown);
    document.removeEventListener('focusin', onFocusIn);
    stopBackPresses();
  };
}

/** A press beside the content both begins and ends there: who marks a text may let go anywhere. */
function watchPressesBeside({ root, dismiss }: OpenLayer): () => void {
  let beganBeside = false;
  const onPointerDown = (event: PointerEvent): void => {
    beganBeside = event.target === root;
  };
  const onClick = (event: MouseEvent): void => {
    if (beganBeside && event.target === root) dismiss('press');
  };
  root.addEventListener('pointerdown', onPointerDown);
  root.addEventListener('click', onClick);
  return () => {
    root.removeEventListener('pointerdown', onPointerDown);
    root.removeEventListener('click', onClick);
  };
}

/** Gives the function that closes it again. */
export function openLayer(layer: OpenLayer): () => void {
  const id = layer.path.at(-1) ?? '';
  const stopWatching = watchPressesBeside(layer);
  stopListening ??= listen();
  // Of two layers that open in one drawing the inner one comes first; it still belongs above the outer one.
  const firstAbove = layers.findIndex((open) => open.path.includes(id) || open.rank > layer.rank);
  layers.splice(firstAbove < 0 ? layers.length : firstAbove, 0, layer);
  arrange();
  return () => {
    stopWatching();
    layers.splice(layers.indexOf(layer), 1);
    if (!layers.length) {
      stopListening?.();
      stopListening = null;
    }
    arrange();
  };
}

export const getTopLayer = (): OpenLayer | undefined => layers.at(-1);

export const isOpen = (root: HTMLElement): boolean => layers.some((layer) => layer.root === root);
