import type { PointerEvent, RefObject } from 'react';
import { useState } from 'react';
import { useLatest } from '../hooks/useLatest';

const FAR_ENOUGH = 80;

interface SheetDrag {
  /** The share of the window that the sheet takes; nothing when it follows its content. */
  detent: number | undefined;
  /** For what the sheet is held by. */
  handle: { onPointerDown?: (event: PointerEvent<HTMLElement>) => void };
}

/** The sheet follows the finger; let go far enough, it takes its next height, or closes below the lowest one. */
export function useSheetDrag(
  sheet: RefObject<HTMLElement | null>,
  detents: readonly number[],
  onDragDown: (() => void) | undefined,
): SheetDrag {
  const [position, setPosition] = useState(0);
  const close = useLatest(onDragDown);

  const settle = (moved: number): void => {
    if (Math.abs(moved) < FAR_ENOUGH) return;
    const next = position + (moved < 0 ? 1 : -1);
    if (next < 0) close.current?.();
    else setPosition(Math.min(next, Math.max(0, detents.length - 1)));
  };

  const onPointerDown = (down: PointerEvent<HTMLElement>): void => {
    const handle = down.currentTarget;
    if ((down.target as Element).closest('button, input')) return;
    handle.setPointerCapture(down.pointerId);
    const follow = ({ clientY }: globalThis.PointerEvent): void => {
      sheet.current?.style.setProperty('translate', `0 ${Math.max(0, clientY - down.clientY)}px`);
    };
    const letGo = ({ type, clientY }: globalThis.PointerEvent): void => {
      handle.removeEventListener('pointermove', follow);
      handle.removeEventListener('pointerup', letGo);
      handle.removeEventListener('pointercancel', letGo);
      sheet.current?.style.removeProperty('translate');
      if (type === 'pointerup') settle(clientY - down.clientY);
    };
    handle.addEventListener('pointermove', follow);
    handle.addEventListener('pointerup', letGo);
    handle.addEventListener('pointercancel', letGo);
  };

  return { detent: detents[Math.min(position, detents.length - 1)], handle: onDragDown ? { onPointerDown } : {} };
}
