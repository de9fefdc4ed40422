import type { MouseEvent } from 'react';
import { useRef } from 'react';
import { useLatest } from '../hooks/useLatest';
import type { PressHandlers } from './Pressable';

const DRAG = 20;

/** For buttons in a row that is dragged sideways: letting go after a drag isn't a press. */
export function useDragSafePress(
  onPress: ((event: MouseEvent<HTMLButtonElement>) => void) | undefined,
): Required<Pick<PressHandlers, 'onPressIn' | 'onPress'>> {
  const latest = useLatest(onPress);
  const start = useRef<{ pageX: number; pageY: number } | null>(null);
  const handlers = useRef<ReturnType<typeof useDragSafePress>>(undefined);
  handlers.current ??= {
    onPressIn: (event) => {
      start.current = 'pageX' in event ? event : null;
    },
    onPress: (event) => {
      const { pageX = event.pageX, pageY = event.pageY } = start.current ?? {};
      const isDrag = Math.abs(event.pageX - pageX) > DRAG || Math.abs(event.pageY - pageY) > DRAG;
      // A key press and a reader's press have no place.
      if (!isDrag || event.detail === 0) latest.current?.(event);
    },
  };
  return handlers.current;
}
