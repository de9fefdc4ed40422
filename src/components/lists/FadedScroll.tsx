import type { ReactNode, Ref } from 'react';
import { cx } from '../theme/cx';
import { ScrollFades, useScrollerStyles } from './ScrollFades';

interface FadedScrollProps {
  horizontal?: boolean;
  fadeSize?: number;
  /** Of the area with its fades. */
  containerStyle?: string;
  /** Of the part that scrolls. */
  style?: string;
  ref?: Ref<HTMLDivElement>;
  children: ReactNode;
}

/** Scrolls its content, the ends faded while there is more; long lists go into a `VirtualList`. */
export function FadedScroll({ horizontal = false, fadeSize, containerStyle, style, ref, children }: FadedScrollProps) {
  const { scroller } = useScrollerStyles(horizontal);
  return (
    <ScrollFades horizontal={horizontal} fadeSize={fadeSize} style={containerStyle}>
      <div ref={ref} className={cx(scroller, style)} data-testid="scrollview">
        {children}
      </div>
    </ScrollFades>
  );
}
