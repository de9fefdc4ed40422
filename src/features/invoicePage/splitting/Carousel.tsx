/*
 * Shows pages in a row with one in the middle and parts of its neighbours at the sides. The parent
 * holds the position: a swipe, a press on a neighbour and a press on a dot all call show, and the
 * track moves only when a new `at` comes back. The last page is drawn and named as the one that
 * adds another, but making it is left to the parent.
 */
import type { ReactNode } from 'react';
import { useSwipe } from '@/components/hooks/useSwipe';
import { Icon } from '@/components/icons/Icon';
import { Pressable } from '@/components/press/Pressable';
import { touchTarget } from '@/components/press/touchTarget';
import { cx } from '@/components/theme/cx';
import { makeThemedStyles } from '@/components/theme/makeThemedStyles';
import { useTranslate } from '@/translations/useTranslate';

/** How much of the width a page takes; its neighbours look in at the sides. */
const PAGE = 76;

/**
 * The side pages shrink towards the middle one: a page before it keeps its right edge in place and
 * a page behind it its left, so scaling to 0.85 opens no gap between them. The touch action leaves
 * vertical panning to the browser, and sideways movement to the swipe.
 */
const useStyles = makeThemedStyles(({ colors, sizing }) => ({
  carousel: { display: 'flex', flex: 1, flexDirection: 'column', gap: sizing.spacing[30], minWidth: 0, minHeight: 0 },
  window: { flex: 1, minHeight: 0, overflow: 'clip', touchAction: 'pan-y' },
  track: {
    display: 'flex',
    height: '100%',
    transition: 'transform 200ms ease-out, translate 200ms ease-out',
    '@media (prefers-reduced-motion: reduce)': { transition: 'none' },
  },
  page: {
    position: 'relative',
    flex: `0 0 ${PAGE}%`,
    minWidth: 0,
    transition: 'scale 200ms ease-out, opacity 200ms ease-out',
  },
  aside: { scale: '0.85', opacity: 0.8 },
  before: { transformOrigin: 'right' },
  behind: { transformOrigin: 'left' },
  cover: {
    position: 'absolute',
    inset: 0,
    zIndex: 2,
    display: 'flex',
    alignItems: 'center',
    justifyContent: 'flex-end',
    color: colors.general.active,
  },
  coverBehind: { justifyContent: 'flex-start' },
  dots: { display: 'flex', justifyContent: 'center', gap: sizing.spacing[20] },
  dot: {
    ...touchTarget,
    border: `1px solid ${colors.border.enabledStroke}`,
    borderRadius: '50%',
    width: 14,
    height: 14,
  },
  here: { background: colors.general.active },
}));

/**
 * `at` is an index into `pages` counted from 0, and there must be at least one page, the adding
 * one.
 */
interface CarouselProps {
  pages: readonly ReactNode[];
  at: number;
  show: (index: number) => void;
}

/** Pages side by side, one of them in the middle. The last one makes another. */
export function Carousel({ pages, at, show }: CarouselProps) {
  const styles = useStyles();
  const translate = useTranslate();
  const last = pages.length - 1;
  // The direction is subtracted, so from page 1 a direction of 1 shows page 0 and -1 shows page 2.
  // The result is held between 0 and the last page: with three pages, -1 from page 2 gives 3 and
  // is cut back to 2. At either end show is still called, with the index already shown.
  const swipe = useSwipe((direction) => show(Math.min(Math.max(at - direction, 0), last)));
  const nameOf = (index: number) =>
    index === last
      ? translate('labels.splitInvoice.addNextInvoice')
      : translate('labels.numbered.newInvoice', { number: index + 1 });
  // The shift is a percentage of the track's width. A page of 76 leaves 12 at each side, so page 0
  // stands at 12%, page 1 at -64% and page 2 at -140%. Pages out of the middle lie under a
  // pressable cover, so a touch there brings the page forward and does not reach what is on it.
  return (
    <div className={styles.carousel}>
      <div className={styles.window}>
        <div className={styles.track} style={{ transform: `translateX(${(100 - PAGE) / 2 - at * PAGE}%)` }} {...swipe}>
          {pages.map((page, index) => (
            <div
              // biome-ignore lint/suspicious/noArrayIndexKey: a page is its place
              key={index}
              className={cx(
                styles.page,
                index !== at && styles.aside,
                index < at && styles.before,
                index > at && styles.behind,
              )}
            >
              {page}
              {index !== at && (
                <Pressable
                  style={cx(styles.cover, index > at && styles.coverBehind)}
                  aria-label={nameOf(index)}
                  onPress={() => show(index)}
                  testID={`carousel-mover-${index}`}
                >
                  {index === last && <Icon name="add" size={40} />}
                </Pressable>
              )}
            </div>
          ))}
        </div>
      </div>
      <div className={styles.dots}>
        {pages.map((_page, index) => (
          <Pressable
            // biome-ignore lint/suspicious/noArrayIndexKey: a dot is its place
            key={index}
            style={cx(styles.dot, index === at && styles.here)}
            aria-label={nameOf(index)}
            aria-current={index === at}
            onPress={() => show(index)}
          />
        ))}
      </div>
    </div>
  );
}
