import type { PointerEvent, SyntheticEvent } from 'react';
import { useRef } from 'react';

const SLIP = 10;
const FAR_ENOUGH = 50;

interface SwipeHandlers {
  onPointerDown: (event: PointerEvent<HTMLElement>) => void;
  onPointerMove: (event: PointerEvent<HTMLElement>) => void;
  onPointerUp: (event: PointerEvent<HTMLElement>) => void;
  onPointerCancel: (event: PointerEvent<HTMLElement>) => void;
  onClickCapture: (event: SyntheticEvent) => void;
}

/**
 * The element follows a finger sideways and goes back when it is let go. Far enough from where it began, that is a swipe:
 * -1 to the left, 1 to the right. The element's style needs `touch-action: pan-y`, and a transition of `translate`.
 * `furthestRight` is how many pixels it may go there, where nothing waits to be uncovered.
 */
export function useSwipe(
  onSwipe: (direction: -1 | 1, element: HTMLElement) => void,
  furthestRight = Number.POSITIVE_INFINITY,
): SwipeHandlers {
  const startX = useRef<number | null>(null);
  const isSwiping = useRef(false);

  const letGo = (event: PointerEvent<HTMLElement>): void => {
    const moved = event.clientX - (startX.current ?? event.clientX);
    startX.current = null;
    if (!isSwiping.current) return;
    const element = event.currentTarget;
    element.style.removeProperty('transition');
    element.style.removeProperty('translate');
    if (event.type === 'pointerup' && Math.abs(moved) > FAR_ENOUGH) onSwipe(moved < 0 ? -1 : 1, element);
  };

  return {
    onPointerDown(event) {
      isSwiping.current = false;
      startX.current = event.pointerType === 'mouse' ? null : event.clientX;
    },
    onPointerMove(event) {
      if (startX.current === null) return;
      const moved = event.clientX - startX.current;
      if (!isSwiping.current && Math.abs(moved) < SLIP) return;
      if (!isSwiping.current) event.currentTarget.setPointerCapture(event.pointerId);
      isSwiping.current = true;
      event.currentTarget.style.transition = 'none';
      event.currentTarget.style.translate = `${Math.min(moved, furthestRight)}px`;
    },
    onPointerUp: letGo,
    onPointerCancel: letGo,
    onClickCapture(event) {
      // Letting go ends in a click, which isn't meant as one.
      if (isSwiping.current) event.stopPropagation();
      isSwiping.current = false;
    },
  };
}
