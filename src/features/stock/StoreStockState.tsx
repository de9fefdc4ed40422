import { useState } from 'react';
import { Button } from '@/components/buttons/Button';
import { useRunGuard } from '@/components/hooks/useRunGuard';
import { ThemedText } from '@/components/text/ThemedText';
import { TranslatedText } from '@/components/text/TranslatedText';
import { makeThemedStyles } from '@/components/theme/makeThemedStyles';
import { loadStock } from './operations/storeStock';
import type { StoreStockEntry } from './types';

const useStyles = makeThemedStyles(({ colors, sizing }) => ({
  title: { display: 'flex', alignItems: 'center', justifyContent: 'space-between', marginBottom: sizing.spacing[20] },
  list: {
    borderRadius: sizing.borderRadius.lg,
    paddingInline: sizing.spacing[30],
    background: colors.backgroundColors.lighter,
  },
  entry: {
    display: 'flex',
    justifyContent: 'space-between',
    gap: sizing.spacing[30],
    paddingBlock: sizing.spacing[20],
    '&:not(:last-child)': { borderBottom: `1px solid ${colors.border.light}` },
  },
}));

/** How much of a product each store holds. Give it the product's id as its key: an answer belongs to one product. */
export function StoreStockState({ productId, unit = '' }: { productId: number; unit?: string }) {
  const styles = useStyles();
  // Nothing until somebody has asked, and after a failure: then the hint says to ask.
  const [entries, setEntries] = useState<StoreStockEntry[] | null>(null);
  const { run, isRunning } = useRunGuard();
  return (
    <section>
      <div className={styles.title}>
        <TranslatedText value="labels.storeState.storeState" accent="primaryMuted" fontWeight={600} />
        <Button
          type="secondary"
          size="small"
          label="labels.storeState.loadStoreState"
          loading={isRunning}
          onPress={() => run(async () => setEntries(await loadStock(productId)))}
          testID="loadStoreState"
        />
      </div>
      {entries?.length ? (
        <div className={styles.list}>
          {entries.map(({ storeId, storeName, amountInStore }) => (
            <div key={storeId} className={styles.entry}>
              <ThemedText size="xs">{storeName}</ThemedText>
              <ThemedText size="xs">{`${amountInStore} ${unit}`}</ThemedText>
            </div>
          ))}
        </div>
      ) : (
        <TranslatedText
          value={entries ? 'labels.storeState.noStoreState' : 'labels.storeState.loadStoreStateHint'}
          size="2xs"
          accent="secondary"
          fontStyle="italic"
        />
      )}
    </section>
  );
}
