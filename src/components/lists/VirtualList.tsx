import type { ScrollToOptions } from '@tanstack/react-virtual';
import { useVirtualizer } from '@tanstack/react-virtual';
import type { Key, ReactNode, Ref } from 'react';
import { memo, useImperativeHandle, useRef } from 'react';
import { cx } from '../theme/cx';
import { makeThemedStyles } from '../theme/makeThemedStyles';
import { ScrollFades, useScrollerStyles } from './ScrollFades';

export interface VirtualListHandle {
  scrollToIndex(index: number, options?: ScrollToOptions): void;
}

interface VirtualListProps<T> {
  items: readonly T[];
  itemKey: (item: T, index: number) => Key;
  /** Keep the same function (`useCallback`) as long as nothing but the items changes: a row isn't drawn again then. */
  renderItem: (item: T, index: number) => ReactNode;
  /** A usual height of a row; the real ones are measured. */
  estimatedItemSize: number;
  gap?: number;
  /** Free room before the first row and after the last; it scrolls along. */
  padding?: number;
  /** More of it after the last row, for a button that floats over the list. */
  roomBelow?: number;
  /** Such a row stays at the top while those below it scroll, up to the next one; the list then has no padding. */
  isHeading?: (item: T) => boolean;
  /** In place of the rows when there are none. */
  empty?: ReactNode;
  /** Fades the ends over this many pixels while there is more. */
  fadeSize?: number;
  style?: string;
  testID?: string;
  ref?: Ref<VirtualListHandle>;
}

const useStyles = makeThemedStyles({
  /** Else it would be as high as all its rows, draw them all, and never scroll. */
  frame: { height: '100%' },
  rows: { position: 'relative' },
  row: { position: 'absolute', left: 0, width: '100%' },
  pinned: { position: 'absolute', top: 0, left: 0, right: 0 },
});

interface RowProps<T> extends Pick<VirtualListProps<T>, 'renderItem'> {
  item: T;
  index: number;
}

function DrawnRow<T>({ item, index, renderItem }: RowProps<T>) {
  return renderItem(item, index);
}
const Row = memo(DrawnRow) as typeof DrawnRow;

/** A list of any length, of which only the rows in sight exist. It fills the height that its parent gives it. */
export function VirtualList<T>({
  items,
  itemKey,
  renderItem,
  estimatedItemSize,
  gap = 0,
  padding = 0,
  roomBelow = 0,
  isHeading,
  empty,
  fadeSize = 0,
  style,
  testID,
  ref,
}: VirtualListProps<T>) {
  const styles = useStyles();
  const { scroller } = useScrollerStyles(false);
  const scrollerRef = useRef<HTMLDivElement>(null);
  const virtual = useVirtualizer<HTMLElement, HTMLElement, Key>({
    count: items.length,
    getScrollElement: () => scrollerRef.current,
    getItemKey: (index) => itemKey(items[index] as T, index),
    estimateSize: () => estimatedItemSize,
    gap,
    paddingStart: padding,
    paddingEnd: padding + roomBelow,
    directDomUpdates: true,
    // A layer for every row would make each change of the page costlier to draw.
    directDomUpdatesMode: 'position',
  });
  const heading = isHeading ? items.slice(0, (virtual.range?.startIndex ?? 0) + 1).findLastIndex(isHeading) : -1;
  useImperativeHandle(ref, () => ({ scrollToIndex: (...place) => virtual.scrollToIndex(...place) }), [virtual]);
  return (
    <ScrollFades fadeSize={fadeSize} style={cx(styles.frame, style)}>
      <div ref={scrollerRef} className={scroller} data-testid={testID}>
        {!items.length && empty}
        <ul ref={virtual.containerRef} className={styles.rows}>
          {virtual.getVirtualItems().map(({ index, key }) => (
            <li
              key={key}
              ref={virtual.measureElement}
              data-index={index}
              aria-setsize={items.length}
              aria-posinset={index + 1}
              className={styles.row}
            >
              <Row item={items[index] as T} index={index} renderItem={renderItem} />
            </li>
          ))}
        </ul>
      </div>
      {heading >= 0 && (
        <div aria-hidden className={styles.pinned}>
          <Row item={items[heading] as T} index={heading} renderItem={renderItem} />
        </div>
      )}
    </ScrollFades>
  );
}
