/** Two presses of a person who means both are further apart, unless they go to the same button. */
const DOUBLE_PRESS = 250;
/** A finger doesn't hit quite the same place. */
const SPREAD = 15;

const CONTROL = 'button, a[href], label, input, textarea, [role]';

let last = { control: null as EventTarget | null, time: Number.NEGATIVE_INFINITY, x: 0, y: 0 };
let isStray = false;

/** By the page's own clock, `performance.now()`. */
export const timeOfLastPress = (): number => last.time;

function onPointerDown({ target, timeStamp: time, clientX: x, clientY: y }: PointerEvent): void {
  const control = (target instanceof Element && target.closest(CONTROL)) || target;
  const isDouble = time - last.time < DOUBLE_PRESS && Math.hypot(x - last.x, y - last.y) < SPREAD;
  isStray = isDouble && (isStray || control !== last.control);
  last = { control, time, x, y };
}

function onClick(event: MouseEvent): void {
  // Keys and programs press without a finger.
  if (!isStray || event.detail === 0) return;
  event.stopImmediatePropagation();
  event.preventDefault();
}

/**
 * A hurried finger presses twice, and the second half lands on whatever the first one has brought to that place: the way
 * back of the next page, another product, the edge of a dialog that has just opened. Such a half counts for nothing.
 */
export function dropStrayPresses(): void {
  window.addEventListener('pointerdown', onPointerDown, { capture: true, passive: true });
  window.addEventListener('click', onClick, { capture: true });
}
