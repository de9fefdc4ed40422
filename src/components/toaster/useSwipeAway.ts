/*
 * Lets a pointer drag an element sideways and calls onGone once it has been thrown far enough. The
 * returned handlers share two refs, so a drag causes no render; the styles are written straight to
 * the element.
 */
import type { PointerEvent } from 'react';
import { useRef } from 'react';

const SLIP = 10;
const FAR_ENOUGH = 50;
export const FLIGHT_TIME = 250;

/** The element follows the finger sideways; let go far enough from where it began, it flies off to that side. */
export function useSwipeAway(onGone: () => void) {
  const startX = useRef<number | null>(null);
  const isSwiped = useRef(false);

  const move = (element: HTMLElement, by: number, time: number): void => {
    element.style.transition = time ? `transform ${time}ms ease-out` : 'none';
    element.style.transform = by ? `translateX(${by}px)` : '';
  };

  const letGo = (event: PointerEvent<HTMLElement>): void => {
    const moved = event.clientX - (startX.current ?? event.clientX);
    startX.current = null;
    // The flag stays set after release, because the click that follows still has to see it.
    if (!isSwiped.current) return;
    const isThrown = Math.abs(moved) > FAR_ENOUGH;
    // In a window 400 wide, a release at -60 flies to -360; one at exactly 50 slides back to 0.
    move(event.currentTarget, isThrown ? Math.sign(moved) * 0.9 * window.innerWidth : 0, FLIGHT_TIME);
    if (isThrown) setTimeout(onGone, FLIGHT_TIME);
  };

  return {
    onPointerDown: (event: PointerEvent<HTMLElement>) => {
      startX.current = event.clientX;
      isSwiped.current = false;
    },
    onPointerMove: (event: PointerEvent<HTMLElement>) => {
      if (startX.current === null) return;
      const moved = event.clientX - startX.current;
      if (!isSwiped.current && Math.abs(moved) < SLIP) return;
      // With the pointer captured, moves and the release still arrive when the finger leaves the
      // element.
      if (!isSwiped.current) event.currentTarget.setPointerCapture(event.pointerId);
      isSwiped.current = true;
      move(event.currentTarget, moved, 0);
    },
    onPointerUp: letGo,
    onPointerCancel: letGo,
    /** Letting go ends in a click, which is no press then. */
    onClickCapture: (event: { stopPropagation(): void }) => {
      if (isSwiped.current) event.stopPropagation();
    },
  };
}
