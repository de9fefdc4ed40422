/**
 * A browser shows a touched button as pressed only after a tenth of a second, and drops the press when a wet or hurried
 * finger slides a few millimetres, or when two fingers touch the screen for a moment. For every button of the page, this
 * marks the one under the finger at once (styles take the mark up with `PRESSED`) and lets all of these still count.
 */
export const PRESSED = '&[data-pressed]';

/** On a button: how far a finger may slide and still press it, in pixels. */
export const RETENTION_ATTRIBUTE = 'data-press-retention';
const RETENTION = 30;

const PRESSABLE = 'button:enabled:not([aria-disabled="true"]), a[href]';

/** A palm that rests on a button while the fingers type is no press: it stays longer, in milliseconds. */
const LONGEST_TAP = 500;

interface Press {
  element: HTMLElement;
  /** What the finger came down on; a touch tells it to its end. */
  target: EventTarget;
  x: number;
  y: number;
  since: number;
  /** The browser took the touch for the start of a scroll: no click will come of it. */
  isCancelled: boolean;
  /** Another finger was on the screen, too: no click will come of this either. */
  isShared: boolean;
}

/** By pointer. Who types fast puts the next finger down before the last one has left. */
const presses = new Map<number, Press>();
const KEYBOARD = -1;

/** Lifted, but still to be clicked. */
const lifted = new Set<Press>();

function release(pointer: number): void {
  const press = presses.get(pointer);
  if (press) delete press.element.dataset.pressed;
  presses.delete(pointer);
}

function releaseWhere(isOver: (press: Press) => boolean): void {
  for (const [pointer, press] of presses) if (isOver(press)) release(pointer);
}

const releaseAll = (): void => releaseWhere(() => true);

function hold(pointer: number, { target, timeStamp }: Event, x = 0, y = 0): void {
  release(pointer);
  const element = target instanceof Element && target.closest<HTMLElement>(PRESSABLE);
  // A broad thumb is two fingers to some screens.
  if (!element || 'pressed' in element.dataset) return;
  presses.set(pointer, { element, target, x, y, since: timeStamp, isCancelled: false, isShared: false });
  element.dataset.pressed = '';
}

function onPointerDown(event: PointerEvent): void {
  if (event.isPrimary) releaseAll();
  if (event.button === 0) hold(event.pointerId, event, event.clientX, event.clientY);
  if (!event.isPrimary) for (const press of presses.values()) press.isShared = true;
}

function onPointerUp({ pointerId }: PointerEvent): void {
  if (!presses.get(pointerId)?.isShared) release(pointerId);
}

function onPointerCancel({ pointerId }: PointerEvent): void {
  const press = presses.get(pointerId);
  if (press) press.isCancelled = true;
}

function onTouchMove({ changedTouches }: TouchEvent): void {
  for (const { target, clientX, clientY } of changedTouches) {
    releaseWhere((press) => {
      const retention = Number(press.element.getAttribute(RETENTION_ATTRIBUTE)) || RETENTION;
      return press.target === target && Math.hypot(clientX - press.x, clientY - press.y) > retention;
    });
  }
}

function onScroll({ target }: Event): void {
  const isInside = ({ element }: Press): boolean => target instanceof Node && target.contains(element);
  releaseWhere(isInside);
  for (const press of lifted) if (isInside(press)) lifted.delete(press);
}

/** A list that began to scroll tells so by the next frame. */
function clickInNextFrame(press: Press): void {
  lifted.add(press);
  requestAnimationFrame(() => {
    if (lifted.delete(press)) press.element.click();
  });
}

/** Some browsers click all the same. */
function onClick({ target, isTrusted }: MouseEvent): void {
  if (!isTrusted) return;
  for (const press of lifted) if (target instanceof Node && press.element.contains(target)) lifted.delete(press);
}

function onTouchEnd({ changedTouches, timeStamp }: TouchEvent): void {
  const targets = Array.from(changedTouches, ({ target }) => target);
  releaseWhere((press) => {
    const isLifted = targets.includes(press.target);
    const isTap = press.isShared ? timeStamp - press.since < LONGEST_TAP : press.isCancelled;
    if (isLifted && isTap) clickInNextFrame(press);
    return isLifted;
  });
}

function onKeyDown(event: KeyboardEvent): void {
  if (!event.repeat && (event.key === 'Enter' || event.key === ' ')) hold(KEYBOARD, event);
}

export function watchPresses(): void {
  const options = { capture: true, passive: true };
  document.addEventListener('pointerdown', onPointerDown, options);
  document.addEventListener('pointerup', onPointerUp, options);
  document.addEventListener('pointercancel', onPointerCancel, options);
  document.addEventListener('touchmove', onTouchMove, options);
  document.addEventListener('touchend', onTouchEnd, options);
  document.addEventListener('touchcancel', releaseAll, options);
  document.addEventListener('scroll', onScroll, options);
  document.addEventListener('click', onClick, options);
  document.addEventListener('keydown', onKeyDown, options);
  document.addEventListener('keyup', () => release(KEYBOARD), options);
}
