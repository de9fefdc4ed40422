import { useCallback, useMemo, useState } from 'react';
import { Button } from '@/components/buttons/Button';
import { RoundIconButton } from '@/components/buttons/RoundIconButton';
import { ConfirmModal } from '@/components/dialogs/ConfirmModal';
import { FadeModal } from '@/components/dialogs/FadeModal';
import { TextInput } from '@/components/inputs/TextInput';
import { VirtualList } from '@/components/lists/VirtualList';
import { DateTimePickerModal } from '@/components/pickers/DateTimePickerModal';
import { Spinner } from '@/components/small/Spinner';
import { SegmentedTabSelector } from '@/components/tabs/SegmentedTabSelector';
import { ThemedText } from '@/components/text/ThemedText';
import { TranslatedText } from '@/components/text/TranslatedText';
import { DeviceType, useDeviceType } from '@/components/theme/deviceType';
import { makeThemedStyles } from '@/components/theme/makeThemedStyles';
import { store } from '@/core/store/holder';
import { useSelector } from '@/core/store/hooks';
import { useTranslate } from '@/translations/useTranslate';
import { suspensionEnd } from '../selectors';
import { END_COLUMN, SuspendedProductRow } from './SuspendedProductRow';
import type { Asked } from './useSuspending';
import { nameOf, useSuspending } from './useSuspending';
import type { Suspensions } from './useSuspensions';

const useStyles = makeThemedStyles(({ colors, sizing }, isMobile: boolean) => ({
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
  search: { flex: isMobile ? '1 1 100%' : '0 1 300px' },
  bulk: { display: 'flex', flexDirection: isMobile ? 'row-reverse' : 'row', gap: sizing.spacing[30] },
  columns: { display: 'flex', gap: sizing.spacing[30] },
  product: { flex: 1 },
  end: { width: END_COLUMN },
  list: { flex: 1, minHeight: 0 },
  empty: { display: 'flex', justifyContent: 'center' },
}));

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

function BulkButtons({ suspend, cancel }: { suspend: () => void; cancel: () => void }) {
  const isMobile = useDeviceType() === DeviceType.Mobile;
  const size = { size: 'small', maxWidth: isMobile } as const;
  return (
    <div className={useStyles(isMobile).bulk}>
      <Button {...size} label="labels.webOrders.suspendSelectedProducts" onPress={suspend} />
      <Button {...size} type="errorSecondary" label="labels.button.cancel" onPress={cancel} />
    </div>
  );
}

interface QuestionProps {
  asked: Asked;
  suspensions: Suspensions | null;
  answer: (asked: Asked, until: string | null) => void;
  leave: () => void;
}

/** Until when; or whether a product that rests already is to come back. */
function Question({ asked, suspensions, answer, leave }: QuestionProps) {
  const [first = 0] = asked.productIds;
  if (!asked.isBulk && suspensions?.has(first)) {
    return (
      <ConfirmModal
        visible
        title="labels.webOrders.areYouSureThatYouWantToClearSuspension"
        primaryButtonLabel="labels.button.continue"
        onPrimaryPress={() => answer(asked, null)}
        secondaryButtonLabel="labels.button.cancel"
        onSecondaryPress={leave}
        onClose={leave}
      >
        <ThemedText textAlign="center">{nameOf(first)}</ThemedText>
      </ConfirmModal>
    );
  }
  return (
    <DateTimePickerModal
      pickerMode="datetime"
      title="labels.webOrders.suspendedUntil"
      value={suspensionEnd(store.getState())}
      minimumDate={new Date()}
      onClose={leave}
      onSubmit={(until) => answer(asked, until)}
    />
  );
}

/** Products that guests can't order on the web for a while, such as what has run out. */
export function ProductSuspensionView({ suspensions, note, onClose }: ViewProps) {
  const isMobile = useDeviceType() === DeviceType.Mobile;
  const styles = useStyles(isMobile);
  const translate = useTranslate();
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
  const { suspend, changing } = useSuspending((productIds, until) => {
    note(productIds, until);
    setTicked((ids) => ids.filter((id) => !productIds.includes(id)));
  });
  const answer = (what: Asked, until: string | null) => {
    ask(null);
    void suspend(what, until);
  };
  const renderItem = useCallback(
    (productId: number) => (
      <SuspendedProductRow
        productId={productId}
        suspension={suspensions?.get(productId)}
        isUnknown={!suspensions}
        isChanging={changing.includes(productId)}
        press={press}
        tick={isAll ? tick : undefined}
        isTicked={ticked.includes(productId)}
      />
    ),
    [suspensions, changing, press, tick, isAll, ticked],
  );
  const bulk = ticked.length > 0 && (
    <BulkButtons suspend={() => ask({ productIds: ticked, isBulk: true })} cancel={() => setTicked([])} />
  );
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
          {!isMobile && bulk}
          <TextInput
            style={styles.search}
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
        {!isMobile && (
          <div className={styles.columns}>
            <TranslatedText value="labels.orders.product" size="sm" accent="secondary" style={styles.product} />
            <TranslatedText value="labels.webOrders.suspendedUntil" size="sm" accent="secondary" style={styles.end} />
          </div>
        )}
        <div className={styles.list}>
          <VirtualList
            items={listed}
            itemKey={(id) => id}
            renderItem={renderItem}
            estimatedItemSize={64}
            empty={
              <div className={styles.empty}>
                {suspensions || isAll ? <TranslatedText value="labels.webOrders.noProductsSuspended" /> : <Spinner />}
              </div>
            }
          />
        </div>
        {isMobile && bulk}
      </div>
      {asked && <Question asked={asked} suspensions={suspensions} answer={answer} leave={() => ask(null)} />}
    </FadeModal>
  );
}
