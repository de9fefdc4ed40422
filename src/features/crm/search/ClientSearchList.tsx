/*
 * Draws the clients a search has found in a virtual list, closed by a row that tells how the
 * search stands and asks for further pages. That row is one more list item, marked by END, and its
 * effect calls goOn when the list renders it. Each answer changes the search state, which redraws
 * the list and lets the effect run again while pages remain. Once there are clients and no further
 * page, the row is left out.
 */
import type { ReactNode } from 'react';
import { useCallback, useEffect } from 'react';
import { Button } from '@/components/buttons/Button';
import { VirtualList } from '@/components/lists/VirtualList';
import { Spinner } from '@/components/small/Spinner';
import { TranslatedText } from '@/components/text/TranslatedText';
import { makeThemedStyles } from '@/components/theme/makeThemedStyles';
import { useSelector } from '@/core/store/hooks';
import type { PlainTranslationKey } from '@/translations/key';
import { useTranslate } from '@/translations/useTranslate';
import type { ShownSearch } from './useClientCardSearch';

const useStyles = makeThemedStyles(({ sizing }) => ({
  list: { flex: 1, minHeight: 0 },
  /** Who sees the list needs no word of it. */
  forReaders: { position: 'absolute', width: 1, height: 1, overflow: 'hidden', clipPath: 'inset(50%)' },
  end: {
    display: 'flex',
    flexDirection: 'column',
    alignItems: 'center',
    gap: sizing.spacing[30],
    padding: sizing.spacing[50],
  },
}));

interface Texts {
  hint: PlainTranslationKey;
  none: PlainTranslationKey;
  failed: PlainTranslationKey;
}

interface EndProps<Found> extends Texts {
  search: ShownSearch<Found>;
}

/** What stands below the last client that was found. Seen, it brings the next page. */
function EndOfList<Found>({ search, hint, none, failed }: EndProps<Found>) {
  const styles = useStyles();
  const isOnline = useSelector((state) => state.offline.online);
  const { status, hasMore, goOn, tryAgain } = search;
  // While a page is on its way the status is 'searching', so nothing is asked twice. When it
  // returns to 'answered' with hasMore still true, the effect runs again, so a page that added
  // nobody is followed by the next. A failed page is not asked for again from here; that takes a
  // press on the button.
  useEffect(() => {
    if (status === 'answered' && hasMore) goOn();
  }, [status, hasMore, goOn]);
  // The text for nobody found cannot appear below clients, because the list drops this row once it
  // has some and no page is left.
  return (
    <div className={styles.end} role="status">
      {!isOnline && <TranslatedText value="labels.networkNotAvailable" accent="error" />}
      {isOnline && status === 'failed' && (
        <>
          <TranslatedText value={failed} accent="error" textAlign="center" />
          <Button type="secondary" leftIcon="refresh" label="labels.button.tryAgain" onPress={tryAgain} />
        </>
      )}
      {isOnline && (status === 'searching' || hasMore) && <Spinner size="large" />}
      {isOnline && status === 'idle' && <TranslatedText value={hint} accent="secondary" textAlign="center" />}
      {isOnline && status === 'answered' && !hasMore && (
        <TranslatedText value={none} accent="secondary" textAlign="center" />
      )}
    </div>
  );
}

/**
 * Stands among the items beside the clients and is also the row's key, so keyOf must not return
 * the same text for a client.
 */
const END = 'end';

interface ClientSearchListProps<Found> extends Partial<Texts> {
  search: ShownSearch<Found>;
  /** Keep the same function as long as it draws the same. */
  renderClient: (client: Found) => ReactNode;
}

/** Who was found, as far as somebody scrolls; and why there is nobody. */
export function ClientSearchList<Found>({
  search,
  renderClient,
  hint = 'labels.clients.enterSearchKeyword',
  none = 'labels.clients.noClientCardsFound',
  failed = 'labels.clients.searchFailed',
}: ClientSearchListProps<Found>) {
  const styles = useStyles();
  const translate = useTranslate();
  const renderItem = useCallback(
    (item: Found | typeof END) =>
      item === END ? <EndOfList {...{ search, hint, none, failed }} /> : renderClient(item),
    [search, hint, none, failed, renderClient],
  );
  const { found, status, hasMore, keyOf } = search;
  // Turns false while a further page loads, which empties the status text for screen readers until
  // the new count is known.
  const isAnswered = status === 'answered' && found.length > 0;
  // With 50 clients and another page possible this reads "50+"; if the last page adds 20, it reads
  // "70".
  const count = `${found.length}${hasMore ? '+' : ''}`;
  return (
    <>
      <span role="status" className={styles.forReaders}>
        {isAnswered && translate('labels.clients.foundCount', { count })}
      </span>
      <VirtualList<Found | typeof END>
        items={isAnswered && !hasMore ? found : [...found, END]}
        itemKey={(item) => (item === END ? END : keyOf(item))}
        renderItem={renderItem}
        estimatedItemSize={64}
        gap={8}
        style={styles.list}
        testID="found-clients"
      />
    </>
  );
}
