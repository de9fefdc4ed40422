import { useEffect, useRef } from 'react';
import { useDispatch as useReduxDispatch, useSelector as useReduxSelector } from 'react-redux';
import type { Dispatch } from './actions';
import type { RootState } from './state';

export const useDispatch = useReduxDispatch as unknown as () => Dispatch;
export const useSelector = useReduxSelector as <R>(
  selector: (state: RootState) => R,
  isEqual?: (a: R, b: R) => boolean,
) => R;

/** The value that the argument had when the screen was last drawn. */
export function usePreviousValue<T>(value: T): T | undefined {
  const previous = useRef<T | undefined>(undefined);
  useEffect(() => {
    previous.current = value;
  });
  return previous.current;
}
