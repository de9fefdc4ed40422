import { useEffect, useRef } from 'react';

const PAUSE = 500;

/** Gives a function that runs the last thing it was given once nobody has typed for a moment; null calls it off. */
export function useTypingPause(): (run: (() => void) | null) => void {
  const timer = useRef<ReturnType<typeof setTimeout>>(undefined);
  useEffect(() => () => clearTimeout(timer.current), []);
  return (run) => {
    clearTimeout(timer.current);
    if (run) timer.current = setTimeout(run, PAUSE);
  };
}
