import type { ReactNode, Ref } from 'react';
import { cx } from '../theme/cx';
import type { FadeProps } from './ScrollFades';
import { ScrollFades, useScrollerStyles } from './ScrollFades';

interface FadedScrollProps extends FadeProps {
  /** Of the area with its fades. */
  containerStyle?: string;
  /** Of the part that scrolls. */
  style?: string;
  ref?: Ref<HTMLDivElement>;
  children: ReactNode;
}

/** Scrolls its content, the ends faded while there is more; long lists go into a `VirtualList`. */
export function FadedScroll({ containerStyle, style, ref, children, ...fades }: FadedScrollProps) {
  const { scroller } = useScrollerStyles(fades.horizontal ?? false);
  return (
    <ScrollFades {...fades} style={containerStyle}>
      <div ref={ref} className={cx(scroller, style)} data-testid="scrollview">
        {children}
      </div>
    </ScrollFades>
  );
}
