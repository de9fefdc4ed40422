/*
 * Turns pointer and wheel events into the offset and zoom of a drawing in a window. The caller
 * puts frame and handlers on the window and style on the drawing. Offset and zoom are state, while
 * the fingers, their start and whether they move are refs, since they only steer the handlers. A
 * finger is noted when it goes down, moves the view step by step from its last place, and is
 * forgotten when it goes up.
 */
import type { CSSProperties, MouseEvent, PointerEvent, WheelEvent } from 'react';
import { useEffect, useRef, useState } from 'react';

/** How far a finger may slip and still press a table. */
const SLIP = 10;
const [SMALLEST, LARGEST] = [0.1, 1.5];
const WHEEL_SPEED = 0.0015;

interface Point {
  x: number;
  y: number;
}

interface View extends Point {
  zoom: number;
  /** The zoom at which all of it is in sight. */
  fit: number;
}

const minus = (a: Point, b: Point): Point => ({ x: a.x - b.x, y: a.y - b.y });

/** What is under the finger stays there. */
function zoomed(view: View, by: number, at: Point): View {
  // Limited before the ratio is taken, so that at the largest zoom a further push gives a ratio of
  // 1 and doesn't shift the drawing.
  const zoom = Math.min(LARGEST, Math.max(SMALLEST, view.zoom * by));
  const ratio = zoom / view.zoom;
  // From zoom 1 to 1.5 at the point 100, an x of 0 becomes 100 - 100 * 1.5 = -50.
  return { ...view, zoom, x: at.x - (at.x - view.x) * ratio, y: at.y - (at.y - view.y) * ratio };
}

/** Never larger than it was drawn. */
export const fitOf = (area: { width: number; height: number }, plan: { width: number; height: number }): number =>
  Math.min(1, area.width / plan.width, area.height / plan.height) || 1;

/** A drawing that fingers push and pinch, and a mouse drags and wheels. It lies in the middle of its window. */
export function usePanZoom(width: number, height: number) {
  const frame = useRef<HTMLDivElement>(null);
  const [area, setArea] = useState({ width: 0, height: 0 });
  const fit = fitOf(area, { width, height });
  const [view, setView] = useState<View>({ x: 0, y: 0, zoom: fit, fit });
  // Set while rendering, so that a new fit is drawn at once; the comparison keeps this from
  // looping. A window whose fit changes loses its pan and zoom.
  if (view.fit !== fit) setView({ x: 0, y: 0, zoom: fit, fit });

  useEffect(() => {
    const observer = new ResizeObserver(([entry]) => entry && setArea(entry.contentRect));
    if (frame.current) observer.observe(frame.current);
    return () => observer.disconnect();
  }, []);

  const fingers = useRef(new Map<number, Point>());
  const start = useRef<Point>({ x: 0, y: 0 });
  const isMoving = useRef(false);

  // Measured from the middle of the window, as the offset of the view is.
  const placeOf = ({ clientX, clientY }: MouseEvent): Point => {
    const box = frame.current?.getBoundingClientRect();
    return { x: clientX - (box?.left ?? 0) - area.width / 2, y: clientY - (box?.top ?? 0) - area.height / 2 };
  };
  const letGo = ({ pointerId }: PointerEvent) => void fingers.current.delete(pointerId);

  const pinch = (moved: Point, before: Point, other: Point): void => {
    const distance = (point: Point) => Math.hypot(point.x - other.x, point.y - other.y);
    setView((now) => zoomed(now, distance(moved) / (distance(before) || 1), other));
  };

  const handlers = {
    onPointerDown(event: PointerEvent): void {
      const place = placeOf(event);
      // Only the first finger begins a gesture; a second one joins it.
      if (fingers.current.size === 0) [start.current, isMoving.current] = [place, false];
      fingers.current.set(event.pointerId, place);
    },
    onPointerMove(event: PointerEvent): void {
      const before = fingers.current.get(event.pointerId);
      if (!before) return;
      const place = placeOf(event);
      const slipped = minus(place, start.current);
      // The stored place stays as it was until the finger has gone far enough, so the first step
      // then makes up for the whole way.
      if (!isMoving.current && fingers.current.size === 1 && Math.hypot(slipped.x, slipped.y) < SLIP) return;
      // Captured only once it is a drag: it can then leave the window, while a plain press still
      // has its click on the table.
      if (!isMoving.current) event.currentTarget.setPointerCapture(event.pointerId);
      isMoving.current = true;
      const other = [...fingers.current].find(([id]) => id !== event.pointerId)?.[1];
      fingers.current.set(event.pointerId, place);
      const step = minus(place, before);
      if (other) pinch(place, before, other);
      else setView((now) => ({ ...now, x: now.x + step.x, y: now.y + step.y }));
    },
    onPointerUp: letGo,
    onPointerCancel: letGo,
    /** A drag that ends on a table is no press. */
    onClickCapture(event: MouseEvent): void {
      // Caught on the way down, before the table inside hears of the click.
      if (isMoving.current) event.stopPropagation();
      isMoving.current = false;
    },
    onWheel(event: WheelEvent): void {
      const at = placeOf(event);
      // With exp, equal turns back and forth cancel out: a deltaY of 100 gives about 0.86, and
      // -100 about 1.16.
      setView((now) => zoomed(now, Math.exp(-event.deltaY * WHEEL_SPEED), at));
    },
  };
  // The negative margins pull the drawing back by half its size, which centres it if the caller
  // places it at 50% from the top and left.
  const style: CSSProperties = {
    width,
    height,
    marginLeft: -width / 2,
    marginTop: -height / 2,
    transform: `translate(${view.x}px, ${view.y}px) scale(${view.zoom})`,
  };
  return { frame, handlers, style };
}
