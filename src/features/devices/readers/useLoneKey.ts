import type { FocusEvent, KeyboardEvent } from 'react';
import { useEffect, useRef } from 'react';
import { useLatest } from '@/components/hooks/useLatest';
import { BUFFER_CLEAR_TIMEOUT_MS } from './readBuffer';

/**
 * For a button whose press can't be taken back. A key presses it only if no other comes shortly before or after: in what a
 * reader types there is always one. The key that has led to the button counts as well.
 */
export function useLoneKey(press: () => void) {
  const latest = useLatest(press);
  const timer = useRef<ReturnType<typeof setTimeout>>(undefined);
  const lastAt = useRef(0);
  useEffect(() => () => clearTimeout(timer.current), []);
  return {
    onFocus: (event: FocusEvent) => {
      lastAt.current = event.timeStamp;
    },
    onKeyDownCapture: (event: KeyboardEvent) => {
      const isFirst = event.timeStamp - lastAt.current > BUFFER_CLEAR_TIMEOUT_MS;
      lastAt.current = event.timeStamp;
      if (event.key !== 'Enter' && event.key !== ' ') return clearTimeout(timer.current);
      event.preventDefault();
      if (isFirst && !event.repeat) timer.current = setTimeout(() => latest.current(), BUFFER_CLEAR_TIMEOUT_MS);
    },
  };
}
