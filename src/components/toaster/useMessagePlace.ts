import type { RefObject } from 'react';
import { useEffect, useState } from 'react';
import { shallowEqual } from 'react-redux';
import { isAbove } from '../layers/layerStack';

/** For the part of a header that messages may cover; what stands beside it stays in sight. */
export const FOR_MESSAGES = { 'data-for-messages': '' };

/** Where messages at the upper edge begin, and how wide they may be. */
interface MessagePlace {
  top: number;
  left?: number;
  width?: number;
}

const UPPER_EDGE: MessagePlace = { top: 0 };

const LOOK_EVERY = 250;
/** So far down every header has its buttons, though it may begin below the edge. */
const AMONG_BUTTONS = 40;

/** The header of what lies under the host; none where a dialog's shade covers it. */
function headerUnder(host: HTMLElement): HTMLElement | null {
  const { left, width, top } = host.getBoundingClientRect();
  const below = document
    .elementsFromPoint(left + width / 2, top + AMONG_BUTTONS)
    .find((element) => !host.contains(element) && !isAbove(element));
  return below?.closest('header') ?? null;
}

function measure(host: HTMLElement, isMobile: boolean): MessagePlace {
  const header = headerUnder(host);
  if (!header) return UPPER_EDGE;
  const edges = host.getBoundingClientRect();
  // On a phone a message is as wide as the header, whose buttons lead back and on.
  if (isMobile) return { top: Math.max(0, header.getBoundingClientRect().bottom - edges.top) };
  const free = header.querySelector('[data-for-messages]')?.getBoundingClientRect();
  return free ? { top: 0, left: free.left - edges.left, width: free.width } : UPPER_EDGE;
}

/** Watched for as long as something is shown: screens and dialogs come and go under a message that stands. */
export function useMessagePlace(
  host: RefObject<HTMLElement | null>,
  isMobile: boolean,
  isWatched: boolean,
): MessagePlace {
  const [place, setPlace] = useState(UPPER_EDGE);
  useEffect(() => {
    if (!isWatched) return;
    const look = (): void => {
      const found = host.current ? measure(host.current, isMobile) : UPPER_EDGE;
      setPlace((known) => (shallowEqual(known, found) ? known : found));
    };
    let frame = requestAnimationFrame(look);
    // Another page may have a button where the message still lies, and whoever knows the way presses at once.
    const changes = new MutationObserver(() => {
      cancelAnimationFrame(frame);
      frame = requestAnimationFrame(look);
    });
    changes.observe(document.body, { childList: true, subtree: true });
    const timer = setInterval(look, LOOK_EVERY);
    return () => {
      changes.disconnect();
      cancelAnimationFrame(frame);
      clearInterval(timer);
    };
  }, [host, isMobile, isWatched]);
  return place;
}
