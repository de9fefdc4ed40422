import type { RefObject } from 'react';
import { useEffect, useRef } from 'react';
import { afterPaint } from '@/core/platform/afterPaint';

/** They fill the screen and its surroundings. */
const FEW_ROWS = 20;
/** So many heights of the list are drawn above it and below, for a quick finger. */
const SURROUNDINGS = '100% 0px';

const watch = (list: Element): IntersectionObserver =>
  new IntersectionObserver(
    (changes) => {
      for (const { target, isIntersecting } of changes) {
        (target as HTMLElement).style.visibility = isIntersecting ? '' : 'hidden';
      }
    },
    { root: list, rootMargin: SURROUNDINGS },
  );

/** What lies far out of sight keeps its place, but isn't painted: on a long bill it would hold up every press. */
export function useRowsInSight(list: RefObject<HTMLElement | null>, rows: number): void {
  const observer = useRef<IntersectionObserver>(undefined);
  useEffect(() => () => observer.current?.disconnect(), []);
  useEffect(() => {
    if (rows <= FEW_ROWS) return;
    afterPaint(() => {
      if (!list.current) return;
      observer.current ??= watch(list.current);
      for (const row of list.current.children) observer.current.observe(row);
    });
  }, [list, rows]);
}
