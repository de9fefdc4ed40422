/*
 * Shows a long list of ready-made entries, drawing those in sight, with one more row at the end
 * for the state of loading. The parent gives keys and draw functions, so the list knows nothing of
 * rooms or guests. The last row has a spinner, an error, the reason for an empty list, or nothing.
 */
import type { ReactNode } from 'react';
import { useCallback } from 'react';
import { BAR_HEIGHT } from '@/components/layers/Layer';
import { VirtualList } from '@/components/lists/VirtualList';
import { Spinner } from '@/components/small/Spinner';
import { TranslatedText } from '@/components/text/TranslatedText';
import { DeviceType, useDeviceType } from '@/components/theme/deviceType';
import { makeThemedStyles } from '@/components/theme/makeThemedStyles';
import type { PlainTranslationKey } from '@/translations/key';
import type { MewsFindings } from './useMewsSearch';

/**
 * A virtual list needs a height of its own to know what is in sight. In a window of 900px with a
 * bar of 60px it gets 480px; in one of 500px it would be 80px, so the floor of 240px holds.
 */
const useStyles = makeThemedStyles(({ sizing }, isMobile: boolean) => ({
  // The view around it scrolls by itself only where there is no room at all.
  list: { height: isMobile ? '50vh' : `max(240px, 100vh - var(${BAR_HEIGHT}, 0px) - 360px)` },
  end: { display: 'flex', justifyContent: 'center', padding: sizing.spacing[40] },
}));

/**
 * Stands in the items for the last row and is its key too, so no entry may have the key `end`.
 */
const END = 'end';

export interface MewsEntry {
  key: string;
  /**
   * Called only when the row is drawn, so entries out of sight cost no elements.
   */
  draw: () => ReactNode;
}

interface MewsListProps extends Pick<MewsFindings, 'awaited' | 'hasFailed'> {
  entries: readonly MewsEntry[];
  /** Why there is nobody. */
  none: PlainTranslationKey;
}

/** Rooms and guests, as far as they are in sight; and below them what is still on its way, or didn't come. */
export function MewsList({ entries, awaited, hasFailed, none }: MewsListProps) {
  const styles = useStyles(useDeviceType() === DeviceType.Mobile);
  const isEmpty = entries.length === 0;
  // The order counts: while anything is awaited the spinner hides a failure, and a failure hides
  // `none`. Nobody is said to be missing before all has come without error.
  const end = useCallback(() => {
    if (awaited > 0) return <Spinner size={isEmpty ? 'large' : 'small'} />;
    if (hasFailed) return <TranslatedText value="labels.mews.dataLoadingFailed" accent="error" textAlign="center" />;
    // With entries present this is `false`, which React draws as nothing, and the last row stays
    // empty.
    return isEmpty && <TranslatedText value={none} accent="secondary" textAlign="center" />;
  }, [awaited, hasFailed, isEmpty, none]);
  // Keeps its identity until the styles or the end row change, so new entries alone don't give the
  // list a new renderer.
  const renderItem = useCallback(
    (entry: MewsEntry | typeof END) =>
      entry === END ? (
        <div className={styles.end} role="status">
          {end()}
        </div>
      ) : (
        entry.draw()
      ),
    [styles, end],
  );
  return (
    <VirtualList<MewsEntry | typeof END>
      items={[...entries, END]}
      itemKey={(entry) => (entry === END ? END : entry.key)}
      renderItem={renderItem}
      estimatedItemSize={70}
      gap={8}
      style={styles.list}
      testID="mewsList"
    />
  );
}
