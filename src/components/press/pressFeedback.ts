/**
 * A browser shows a touched button as pressed only after a tenth of a second, and drops the press when a wet or hurried
 * finger slides a few millimetres. For every button of the page, this marks the one under the finger at once (styles
 * take the mark up with `PRESSED`) and lets a short slide still count.
 */
export const PRESSED = '&[data-pressed]';

/** On a button: how far a finger may slide and still press it, in pixels. */
export const RETENTION_ATTRIBUTE = 'data-press-retention';
const RETENTION = 30;

const PRESSABLE = 'button:enabled:not([aria-disabled="true"]), a[href]';

interface Press {
  element: HTMLElement;
  x: number;
  y: number;
  /** The browser took the touch for the start of a scroll: no click will come of it. */
  isDropped: boolean;
}

let press: Press | null = null;

function release(): void {
  if (press) delete press.element.dataset.pressed;
  press = null;
}

function hold(target: EventTarget | null, x: number, y: number): void {
  release();
  const element = target instanceof Element && target.closest<HTMLElement>(PRESSABLE);
  if (!element) return;
  press = { element, x, y, isDropped: false };
  element.dataset.pressed = '';
}

function onPointerDown(event: PointerEvent): void {
  if (event.isPrimary && event.button === 0) hold(event.target, event.clientX, event.clientY);
  else release();
}

function onPointerCancel(): void {
  if (press) press.isDropped = true;
}

function onTouchMove({ touches: [touch] }: TouchEvent): void {
  if (!press || !touch) return;
  const retention = Number(press.element.getAttribute(RETENTION_ATTRIBUTE)) || RETENTION;
  if (Math.hypot(touch.clientX - press.x, touch.clientY - press.y) > retention) release();
}

function onScroll({ target }: Event): void {
  if (press && target instanceof Node && target.contains(press.element)) release();
}

/** A list that began to scroll tells so by the next frame. */
function onTouchEnd(): void {
  const slipped = press;
  if (!slipped?.isDropped) return;
  requestAnimationFrame(() => {
    if (press !== slipped) return;
    release();
    slipped.element.click();
  });
}

function onKeyDown({ key, repeat, target }: KeyboardEvent): void {
  if (!repeat && (key === 'Enter' || key === ' ')) hold(target, 0, 0);
}

export function watchPresses(): void {
  const options = { capture: true, passive: true };
  document.addEventListener('pointerdown', onPointerDown, options);
  document.addEventListener('pointerup', release, options);
  document.addEventListener('pointercancel', onPointerCancel, options);
  document.addEventListener('touchmove', onTouchMove, options);
  document.addEventListener('touchend', onTouchEnd, options);
  document.addEventListener('touchcancel', release, options);
  document.addEventListener('scroll', onScroll, options);
  document.addEventListener('keydown', onKeyDown, options);
  document.addEventListener('keyup', release, options);
}
