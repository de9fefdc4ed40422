import type { MouseEvent } from 'react';
import { useState } from 'react';
import { useLatest } from '../hooks/useLatest';
import type { PressHandlers } from './Pressable';

const DRAG = 20;

/** For buttons in a row that is dragged sideways: letting go after a drag isn't a press. */
export function useDragSafePress(
  onPress: ((event: MouseEvent<HTMLButtonElement>) => void) | undefined,
): Required<Pick<PressHandlers, 'onPressIn' | 'onPress'>> {
  const latest = useLatest(onPress);
  const [handlers] = useState(() => {
    let start: { pageX: number; pageY: number } | null = null;
    return {
      onPressIn: (event: Parameters<Required<PressHandlers>['onPressIn']>[0]) => {
        start = 'pageX' in event ? event : null;
      },
      onPress: (event: MouseEvent<HTMLButtonElement>) => {
        const { pageX, pageY } = start ?? event;
        const isDrag = Math.abs(event.pageX - pageX) > DRAG || Math.abs(event.pageY - pageY) > DRAG;
        // A press by key or by a screen reader has no place on the page.
        if (!isDrag || event.detail === 0) latest.current?.(event);
      },
    };
  });
  return handlers;
}
