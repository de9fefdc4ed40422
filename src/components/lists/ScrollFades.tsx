import { keyframes } from '@emotion/css';
import type { ReactNode } from 'react';
import { cx } from '../theme/cx';
import { makeThemedStyles } from '../theme/makeThemedStyles';

const TIMELINE = '--faded-scroll';
/** Elsewhere, as on older iPads, an animation is over at once: the first shade would lie there for good. */
const FOLLOWS_SCROLLING = '@supports (animation-timeline: scroll())';

const comeIn = keyframes({ from: { opacity: 0 }, to: { opacity: 1 } });
const goOut = keyframes({ from: { opacity: 1 }, to: { opacity: 0 } });

export interface FadeProps {
  horizontal?: boolean;
  /** How far the fades reach in from both ends. */
  fadeSize?: number;
  /** The distance from an end over which its fade comes in. */
  scrollThreshold?: number;
}

const useStyles = makeThemedStyles(({ dark }, { horizontal, fadeSize, scrollThreshold }: Required<FadeProps>) => {
  const [clear, shade] = dark ? ['#19191e00', '#19191eff'] : ['#00000000', '#0000001f'];
  const fade = {
    position: 'absolute',
    ...(horizontal ? { top: 0, bottom: 0, width: fadeSize } : { left: 0, right: 0, height: fadeSize }),
    opacity: 0,
    pointerEvents: 'none',
  } as const;
  const [toStart, toEnd] = horizontal ? ['to left', 'to right'] : ['to top', 'to bottom'];
  return {
    frame: { position: 'relative', display: 'flex', minWidth: 0, minHeight: 0, timelineScope: TIMELINE },
    start: {
      ...fade,
      top: 0,
      left: 0,
      background: `linear-gradient(${toStart}, ${clear}, ${shade})`,
      [FOLLOWS_SCROLLING]: {
        animation: `${comeIn} linear both`,
        animationTimeline: TIMELINE,
        animationRange: `0 ${scrollThreshold}px`,
      },
    },
    end: {
      ...fade,
      right: 0,
      bottom: 0,
      background: `linear-gradient(${toEnd}, ${clear}, ${shade})`,
      [FOLLOWS_SCROLLING]: {
        animation: `${goOut} linear both`,
        animationTimeline: TIMELINE,
        animationRange: `calc(100% - ${scrollThreshold}px) 100%`,
      },
    },
  };
});

export const useScrollerStyles = makeThemedStyles((_, horizontal: boolean) => ({
  scroller: {
    flex: 1,
    overflow: horizontal ? 'auto hidden' : 'hidden auto',
    overscrollBehavior: 'contain',
    minWidth: 0,
    minHeight: 0,
    scrollTimeline: `${TIMELINE} ${horizontal ? 'x' : 'y'}`,
  },
}));

/** Shades the ends of the one scroller inside it while there is more to scroll to. */
export function ScrollFades({
  horizontal = false,
  fadeSize = 20,
  scrollThreshold = 200,
  style,
  children,
}: FadeProps & { style?: string; children: ReactNode }) {
  const styles = useStyles({ horizontal, fadeSize, scrollThreshold });
  return (
    <div className={cx(styles.frame, style)}>
      {children}
      {fadeSize > 0 && (
        <>
          <span className={styles.start} />
          <span className={styles.end} />
        </>
      )}
    </div>
  );
}
