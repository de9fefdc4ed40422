/*
 * Draws a card whose header opens and closes what lies below it. Whether it is open is the
 * caller's state: a press on the header hands the caller a function that turns the old value
 * round, and the new value comes back as a prop. On opening, the content is mounted and a frame
 * later the card is scrolled into view. On closing, the content is unmounted, so state kept inside
 * the children is lost.
 */
import type { ReactNode } from 'react';
import { useId, useRef } from 'react';
import { useUpdateEffect } from '../hooks/useUpdateEffect';
import type { IconName } from '../icons/glyphs';
import { Icon } from '../icons/Icon';
import { Pressable } from '../press/Pressable';
import { PRESSED } from '../press/pressFeedback';
import { ThemedText } from '../text/ThemedText';
import { cx } from '../theme/cx';
import { DeviceType, useDeviceType } from '../theme/deviceType';
import { makeThemedStyles } from '../theme/makeThemedStyles';

interface AccordionSectionProps {
  isExpanded: boolean;
  /**
   * Gets a function from the old value to the new one, not a boolean. A `useState` setter fits as
   * it is; a setter that takes plain values has to be wrapped.
   */
  setIsExpanded: (change: (isExpanded: boolean) => boolean) => void;
  iconName: IconName;
  /** Ready to be shown, as the description is. */
  title: string;
  titleNumberOfLines?: number;
  description?: ReactNode;
  descriptionNumberOfLines?: number;
  rootStyle?: string;
  contentContainerStyle?: string;
  titleStyle?: string;
  children: ReactNode;
}

/**
 * The card cuts off what sticks out, which keeps the pressed header's background inside the round
 * corners. It would cut off a focus outline as well, so that one is drawn 4 pixels inside the
 * header.
 */
const useStyles = makeThemedStyles(({ colors, sizing }, deviceType: DeviceType) => ({
  card: {
    overflow: 'hidden',
    border: `1px solid ${colors.border.light}`,
    borderRadius: sizing.borderRadius.md,
    marginTop: deviceType === DeviceType.Mobile ? 30 : undefined,
    background: colors.backgroundColors.lighter,
    color: colors.font.primaryMuted,
  },
  header: {
    display: 'flex',
    alignItems: 'center',
    gap: 16,
    width: '100%',
    minHeight: 64,
    padding: `12px ${sizing.spacing[40]}px`,
    [PRESSED]: { background: colors.selection.pressedBackground },
    '&:focus-visible': { outlineOffset: -4 },
  },
  texts: { flex: 1, minWidth: 0 },
  content: { padding: `16px ${sizing.spacing[40]}px ${sizing.spacing[60]}px` },
}));

/** A card that opens and closes under its header. */
export function AccordionSection({
  isExpanded,
  setIsExpanded,
  iconName,
  title,
  titleNumberOfLines = 1,
  description,
  descriptionNumberOfLines = 3,
  rootStyle,
  contentContainerStyle,
  titleStyle,
  children,
}: AccordionSectionProps) {
  const id = useId();
  const styles = useStyles(useDeviceType());
  const card = useRef<HTMLElement>(null);
  // What opens below the edge would look as if nothing had happened.
  useUpdateEffect(() => {
    // Closing needs no scrolling.
    if (!isExpanded) return undefined;
    // With `nearest` the page scrolls no further than it must, and not at all when the card is in
    // full view. The frame is cancelled if the card closes or goes away first.
    const frame = requestAnimationFrame(() => card.current?.scrollIntoView({ block: 'nearest' }));
    return () => cancelAnimationFrame(frame);
  }, [isExpanded]);
  // `aria-controls` is left out while the card is closed, because the element with that id exists
  // only while it is open.
  return (
    <section ref={card} className={cx(styles.card, rootStyle)} data-testid="adminButtonsAccordion">
      <Pressable
        aria-expanded={isExpanded}
        aria-controls={isExpanded ? id : undefined}
        style={styles.header}
        onPress={() => setIsExpanded((was) => !was)}
      >
        <Icon name={iconName} />
        <span className={styles.texts}>
          <ThemedText size={16} fontWeight={600} numberOfLines={titleNumberOfLines} style={titleStyle}>
            {title}
          </ThemedText>
          {description && (
            <ThemedText size="sm" accent="primaryMuted" numberOfLines={descriptionNumberOfLines}>
              {description}
            </ThemedText>
          )}
        </span>
        <Icon name={isExpanded ? 'chevron-up' : 'chevron-down'} />
      </Pressable>
      {isExpanded && (
        <div id={id} className={cx(styles.content, contentContainerStyle)}>
          {children}
        </div>
      )}
    </section>
  );
}
