import type { PointerEvent } from 'react';

const FAR_ENOUGH = 100;

/** A finger that goes on far enough up or down, wherever it leaves the element. Its style needs `touch-action: none`. */
export const usePull = (onPull: (direction: 'up' | 'down') => void) => ({
  onPointerDown({ currentTarget: element, pointerId, clientY: from }: PointerEvent<HTMLElement>): void {
    element.setPointerCapture(pointerId);
    const end = new AbortController();
    const letGo = ({ type, clientY }: globalThis.PointerEvent): void => {
      end.abort();
      if (type === 'pointerup' && Math.abs(clientY - from) >= FAR_ENOUGH) onPull(clientY < from ? 'up' : 'down');
    };
    element.addEventListener('pointerup', letGo, { signal: end.signal });
    element.addEventListener('pointercancel', letGo, { signal: end.signal });
  },
});
