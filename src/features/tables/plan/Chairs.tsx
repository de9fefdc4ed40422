/*
 * Draws the chairs around a shape, at the sides and places that chairsOf works out. Each place
 * becomes an absolutely positioned span, and a side that is too short for its chairs gets a single
 * chair with the count beside it. The colour is set on that span and reaches the lines and the
 * seat through currentColor.
 */
import type { CSSProperties } from 'react';
import { makeThemedStyles } from '@/components/theme/makeThemedStyles';
import type { TableOnPlan } from '../types';
import type { Side } from './chairPlaces';
import { chairsOf } from './chairPlaces';

/**
 * Pixels from the edge of the shape; negative, so that the chairs stand outside of it.
 */
const OUTSIDE = -20;
const NO_COLOR = '#767676';

/** The back points away from the table. */
const TURNS: Readonly<Record<Side, string>> = {
  top: 'rotate(0deg)',
  right: 'rotate(90deg)',
  bottom: 'rotate(180deg)',
  left: 'rotate(270deg)',
};

const useStyles = makeThemedStyles({
  place: { position: 'absolute', display: 'flex', alignItems: 'center', pointerEvents: 'none' },
  chair: {
    position: 'relative',
    flexShrink: 0,
    width: 18,
    height: 12,
    border: '2px solid currentColor',
    borderBottom: 0,
    borderRadius: '5px 5px 0 0',
  },
  seat: { position: 'absolute', top: 1, left: 1, width: 12, height: 12, borderRadius: 2, background: 'currentColor' },
  count: { fontSize: 14, fontWeight: 700, lineHeight: 1, color: '#000' },
});

function Chair({ side }: { side: Side }) {
  const styles = useStyles();
  return (
    <span className={styles.chair} style={{ transform: TURNS[side] }}>
      <span className={styles.seat} />
    </span>
  );
}

const across = (side: Side): boolean => side === 'top' || side === 'bottom';

/**
 * The side doubles as the name of the CSS property: 20 along the top gives { top: -20, left: 20 },
 * and 20 along the right gives { right: -20, top: 20 }.
 */
const placeOf = (side: Side, along: number): CSSProperties => ({
  [side]: OUTSIDE,
  ...(across(side) ? { left: along } : { top: along, width: 18, justifyContent: 'center' }),
});

export function Chairs({ shape }: { shape: TableOnPlan }) {
  const styles = useStyles();
  // With || an empty colour falls back to the grey as well, not only a missing one.
  const color = shape.color || NO_COLOR;
  return chairsOf(shape).flatMap(({ side, count, places, isMark }) =>
    places.map((along) => (
      <span
        key={`${side}-${along}`}
        aria-hidden
        className={styles.place}
        style={{
          ...placeOf(side, along),
          color,
          ...(isMark && { gap: across(side) ? 8 : 2, flexDirection: across(side) ? 'row' : 'column' }),
        }}
      >
        {isMark && <span className={styles.count}>{count} x</span>}
        <Chair side={side} />
      </span>
    )),
  );
}
