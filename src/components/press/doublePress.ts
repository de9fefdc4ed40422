/** Two presses of a person who means both are further apart, unless they go to the same button. */
const DOUBLE_PRESS = 250;
/** A finger doesn't hit quite the same place. */
const SPREAD = 15;

const CONTROL = 'button, a[href], label, input, textarea, [role]';

/** On a button whose text is the same in every shop. With another one it is another button, though its element stays. */
export const NAME_ATTRIBUTE = 'data-name';

const nameOf = (control: EventTarget | null): string | null =>
  control instanceof Element ? control.getAttribute(NAME_ATTRIBUTE) : null;

/** The control is that of the last press, its name that of the first one of a double press. */
let last = {
  control: null as EventTarget | null,
  name: null as string | null,
  time: Number.NEGATIVE_INFINITY,
  x: 0,
  y: 0,
};
let isDouble = false;
let isStray = false;

/** By the page's own clock, `performance.now()`. */
export const timeOfLastPress = (): number => last.time;

/**
 * Whether a click is the second half of a double press. A desktop's browser says so itself, also of people who press slowly;
 * Android's takes each for a first one.
 */
export const isSecondHalf = ({ detail }: Pick<UIEvent, 'detail'>): boolean => detail > 1 || (detail === 1 && isDouble);

function onPointerDown({ target, timeStamp: time, clientX: x, clientY: y }: PointerEvent): void {
  const control = (target instanceof Element && target.closest(CONTROL)) || target;
  isDouble = time - last.time < DOUBLE_PRESS && Math.hypot(x - last.x, y - last.y) < SPREAD;
  isStray = isDouble && (isStray || control !== last.control);
  last = { control, name: isDouble ? last.name : nameOf(control), time, x, y };
}

function onClick(event: MouseEvent): void {
  // Its name may change as late as between the finger's coming down and its going.
  const isMeant = !isStray && nameOf(last.control) === last.name;
  // Keys and programs press without a finger.
  if (isMeant || event.detail === 0) return;
  event.stopImmediatePropagation();
  event.preventDefault();
}

/**
 * A hurried finger presses twice, and the second half lands on whatever the first one has brought to that place: the way
 * back of the next page, another product, the edge of a dialog that has just opened, the "+1" that was "Confirm". Such a
 * half counts for nothing.
 */
export function dropStrayPresses(): void {
  window.addEventListener('pointerdown', onPointerDown, { capture: true, passive: true });
  window.addEventListener('click', onClick, { capture: true });
}
