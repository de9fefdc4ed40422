import type { RefObject } from 'react';
import { useEffect, useState } from 'react';

const LOOK_EVERY = 250;
/** So far down every header has its buttons, though it may begin below the edge. */
const AMONG_BUTTONS = 40;

/** How far the header of what lies under the host reaches down into it; 0 where a dialog's shade covers the header. */
function measure(host: HTMLElement): number {
  const { left, width, top } = host.getBoundingClientRect();
  const below = document
    .elementsFromPoint(left + width / 2, top + AMONG_BUTTONS)
    .find((element) => !host.contains(element));
  const header = below?.closest('header');
  return header ? Math.max(0, header.getBoundingClientRect().bottom - top) : 0;
}

/** Watched for as long as something is shown: screens and dialogs come and go under a message that stands. */
export function useHeaderEnd(host: RefObject<HTMLElement | null>, isWatched: boolean): number {
  const [end, setEnd] = useState(0);
  useEffect(() => {
    if (!isWatched) return;
    const look = (): void => {
      if (host.current) setEnd(measure(host.current));
    };
    const frame = requestAnimationFrame(look);
    const timer = setInterval(look, LOOK_EVERY);
    return () => {
      cancelAnimationFrame(frame);
      clearInterval(timer);
    };
  }, [host, isWatched]);
  return end;
}
