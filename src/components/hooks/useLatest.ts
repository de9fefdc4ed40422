import type { RefObject } from 'react';
import { useLayoutEffect, useRef } from 'react';

/** Holds the value of the latest drawing, for handlers that live longer than one drawing. */
export function useLatest<T>(value: T): RefObject<T> {
  const latest = useRef(value);
  useLayoutEffect(() => {
    latest.current = value;
  });
  return latest;
}
