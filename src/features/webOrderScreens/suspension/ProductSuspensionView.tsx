import { useCallback, useMemo, useState } from 'react';
import { Button } from '@/components/buttons/Button';
import { RoundIconButton } from '@/components/buttons/RoundIconButton';
import { ConfirmModal } from '@/components/dialogs/ConfirmModal';
import { FadeModal } from '@/components/dialogs/FadeModal';
import { TextInput } from '@/components/inputs/TextInput';
import { VirtualList } from '@/components/lists/VirtualList';
import { DateTimePickerModal } from '@/components/pickers/DateTimePickerModal';
import { SegmentedTabSelector } from '@/components/tabs/SegmentedTabSelector';
import { ThemedText } from '@/components/text/ThemedText';
import { TranslatedText } from '@/components/text/TranslatedText';
import { makeThemedStyles } from '@/components/theme/makeThemedStyles';
import { store } from '@/core/store/holder';
import { useDispatch, useSelector } from '@/core/store/hooks';
import { showToaster } from '@/core/toaster/toaster';
import { setBulkProductSuspension, setProductSuspension } from '@/features/webOrders/operations/suspensions';
import { useTranslate } from '@/translations/useTranslate';
import { suspensionEnd } from '../selectors';
import { endText, SuspendedProductRow } from './SuspendedProductRow';
import type { Suspensions } from './useSuspensions';

const useStyles = makeThemedStyles(({ colors, sizing }) => ({
  view: {
    display: 'flex',
    flexDirection: 'column',
    gap: sizing.spacing[30],
    height: '100%',
    padding: sizing.spacing[40],
    background: colors.backgroundColors.body,
  },
  head: { display: 'flex', flexWrap: 'wrap', alignItems: 'center', gap: sizing.spacing[30] },
  title: { flex: 1 },
  search: { width: 300, maxWidth: '100%' },
  list: { flex: 1, minHeight: 0 },
}));

/** What a time is asked for: one product, or all that are ticked. */
type Asked = { productIds: readonly number[]; isBulk: boolean };

const nameOf = (productId: number): string => store.getState().products.products[productId]?.productName ?? '';

function tellFailure({ productIds, isBulk }: Asked, until: string | null): void {
  if (!until) {
    showToaster('labels.webOrders.configUpdateFailed', { type: 'error' });
    return;
  }
  const productName = isBulk ? '' : nameOf(productIds[0] ?? 0);
  const i18nOptions = { productName, suspendedUntil: endText(until) };
  showToaster('labels.webOrders.suspendProductFailed', { type: 'error', i18nOptions });
}

interface ViewProps {
  suspensions: Suspensions | null;
  note: (productIds: readonly number[], until: string | null) => void;
  onClose: () => void;
}

function useListed(suspensions: Suspensions | null, isAll: boolean, word: string): number[] {
  const products = useSelector((state) => state.products.products);
  const ids = useSelector((state) => state.products.productIdsInOrder);
  return useMemo(() => {
    const wanted = word.trim().toLowerCase();
    const isNamedSo = (id: number) => !wanted || !!products[id]?.productName?.toLowerCase().includes(wanted);
    return ids.filter((id) => (isAll || suspensions?.has(id)) && isNamedSo(id));
  }, [products, ids, suspensions, isAll, word]);
}

/** Products that guests can't order on the web for a while, such as what has run out. */
export function ProductSuspensionView({ suspensions, note, onClose }: ViewProps) {
  const styles = useStyles();
  const translate = useTranslate();
  const dispatch = useDispatch();
  const [isAll, showAll] = useState(false);
  const [word, search] = useState('');
  const [ticked, setTicked] = useState<readonly number[]>([]);
  const [asked, ask] = useState<Asked | null>(null);
  const listed = useListed(suspensions, isAll, word);
  const press = useCallback((productId: number) => ask({ productIds: [productId], isBulk: false }), []);
  const tick = useCallback(
    (id: number) => setTicked((ids) => (ids.includes(id) ? ids.filter((each) => each !== id) : [...ids, id])),
    [],
  );
  const suspend = async (what: Asked, until: string | null) => {
    ask(null);
    const [first = 0] = what.productIds;
    const change =
      what.isBulk && until ? setBulkProductSuspension(what.productIds, until) : setProductSuspension(first, until);
    try {
      if (!store.getState().offline.online) throw new Error('Offline');
      await dispatch(change);
      note(what.productIds, until);
      if (what.isBulk) setTicked([]);
    } catch {
      tellFailure(what, until);
    }
  };
  const renderItem = useCallback(
    (productId: number) => (
      <SuspendedProductRow
        productId={productId}
        suspension={suspensions?.get(productId)}
        isUnknown={!suspensions}
        press={press}
        tick={isAll ? tick : undefined}
        isTicked={ticked.includes(productId)}
      />
    ),
    [suspensions, press, tick, isAll, ticked],
  );
  const isReleasing = !!asked && !asked.isBulk && !!suspensions?.has(asked.productIds[0] ?? 0);
  return (
    <FadeModal visible onDismiss={onClose}>
      <div className={styles.view}>
        <div className={styles.head}>
          <RoundIconButton icon="keyboard-backspace" label="labels.button.back" onPress={onClose} />
          <TranslatedText
            as="h1"
            type="title"
            size="xl"
            value="labels.webOrders.suspendedProducts"
            style={styles.title}
          />
          {ticked.length > 0 && (
            <>
              <Button
                size="small"
                label="labels.webOrders.suspendSelectedProducts"
                onPress={() => ask({ productIds: ticked, isBulk: true })}
              />
              <Button size="small" type="errorSecondary" label="labels.button.cancel" onPress={() => setTicked([])} />
            </>
          )}
          <TextInput
            containerStyles={styles.search}
            label="labels.productSearch.searchProduct"
            leftIcon="search"
            value={word}
            onTextChange={(_, text) => search(text)}
          />
        </div>
        <SegmentedTabSelector
          value={isAll}
          onChange={showAll}
          options={[
            { value: false, label: translate('labels.webOrders.suspendedProducts') },
            { value: true, label: translate('labels.webOrders.allProducts'), testID: 'allProducts' },
          ]}
        />
        <div className={styles.list}>
          <VirtualList
            items={listed}
            itemKey={(id) => id}
            renderItem={renderItem}
            estimatedItemSize={64}
            empty={<TranslatedText value="labels.webOrders.noProductsSuspended" textAlign="center" />}
          />
        </div>
      </div>
      {asked && isReleasing && (
        <ConfirmModal
          visible
          title="labels.webOrders.areYouSureThatYouWantToClearSuspension"
          primaryButtonLabel="labels.button.continue"
          onPrimaryPress={() => suspend(asked, null)}
          secondaryButtonLabel="labels.button.cancel"
          onSecondaryPress={() => ask(null)}
          onClose={() => ask(null)}
        >
          <ThemedText textAlign="center">{nameOf(asked.productIds[0] ?? 0)}</ThemedText>
        </ConfirmModal>
      )}
      {asked && !isReleasing && (
        <DateTimePickerModal
          pickerMode="datetime"
          title="labels.webOrders.suspendedUntil"
          value={suspensionEnd(store.getState())}
          minimumDate={new Date()}
          onClose={() => ask(null)}
          onSubmit={(until) => void suspend(asked, until)}
        />
      )}
    </FadeModal>
  );
}
