/*
 * Lets the user search products, tick them, and set or remove their limits, singly or in bulk. The
 * screen holds the phrase, the ticks and the ids each dialog is open for; the limits and the calls
 * that change them come from `useProductQuantityLimits`. A row's button or a bulk button puts ids
 * into `edited` or `removed`, which opens the dialog, and confirming there closes everything and
 * starts the request.
 */
import { useCallback, useContext, useMemo, useState } from 'react';
import { Button } from '@/components/buttons/Button';
import { RoundIconButton } from '@/components/buttons/RoundIconButton';
import { ConfirmModal } from '@/components/dialogs/ConfirmModal';
import { TextInput } from '@/components/inputs/TextInput';
import { PageHeaderContext } from '@/components/navigation/pageHeader';
import { Spinner } from '@/components/small/Spinner';
import { TabViewContainer } from '@/components/tabs/TabViewContainer';
import { TranslatedText } from '@/components/text/TranslatedText';
import { DeviceType, useDeviceType } from '@/components/theme/deviceType';
import { makeThemedStyles } from '@/components/theme/makeThemedStyles';
import { useSelector } from '@/core/store/hooks';
import { useTranslate } from '@/translations/useTranslate';
import type { Products } from '../../stateTypes';
import type { QuantityLimit } from '../../types';
import { useProductQuantityLimits } from '../useProductQuantityLimits';
import { QuantityLimitEditModal } from './QuantityLimitEditModal';
import { QuantityLimitList } from './QuantityLimitList';

/**
 * By product id; a product without an entry has no limit.
 */
type Limits = Readonly<Record<number, QuantityLimit>>;

const useStyles = makeThemedStyles(({ sizing }, isMobile: boolean) => ({
  page: {
    display: 'flex',
    flexDirection: 'column',
    gap: sizing.spacing[30],
    height: '100%',
    padding: isMobile ? sizing.spacing[30] : `0 0 ${sizing.spacing[60]}px`,
  },
  search: isMobile ? {} : { flexShrink: 1, width: 260, minWidth: 140 },
  failure: { display: 'flex', alignItems: 'center', gap: sizing.spacing[30] },
  spinner: { margin: 'auto' },
  foot: { display: 'flex', flexWrap: 'wrap', gap: sizing.spacing[20], '& > *': { flex: '1 1 auto' } },
}));

/**
 * An empty phrase matches every name, also a missing one. Spaces around the phrase and capitals
 * don't count: ' Ale ' finds 'Pale ale'.
 */
const contains = (name: string | undefined, phrase: string): boolean =>
  (name ?? '').toLowerCase().includes(phrase.trim().toLowerCase());

/** What is left of all these products, when it is the same. */
function commonQuantity(productIds: readonly number[], limits: Limits): number | undefined {
  // Products without a limit are passed over, but a limit of 0 counts. Limits of 3, 3 and none
  // give 3; limits of 3 and 5 give undefined, as does a choice with no limits at all, and the
  // field then starts empty.
  const quantities = new Set(productIds.flatMap((id) => limits[id]?.availableQuantity ?? []));
  return quantities.size === 1 ? [...quantities][0] : undefined;
}

/**
 * Goes by the name that came with the limit, not the catalogue's, so a limit on a product missing
 * from the catalogue can still be found.
 */
const limitedProducts = (limits: Limits, phrase: string): number[] =>
  Object.values(limits).flatMap(({ productId, productName }) => (contains(productName, phrase) ? productId : []));

/**
 * Keeps the order of `ids`. An id without a product has no name to match and is left only while
 * the phrase is empty.
 */
const allProducts = (ids: readonly number[], products: Products, phrase: string): number[] =>
  ids.filter((id) => contains(products[id]?.productName, phrase));

/** The products that are ticked, until something was done with them. */
function useSelected() {
  const [selected, setSelected] = useState<ReadonlySet<number>>(new Set());
  return {
    selected,
    clear: () => setSelected(new Set()),
    toggle: useCallback((productId: number) => {
      // Builds a new set each time, because React skips an update that hands back the same object.
      // Working from `held` lets the callback do without dependencies and keep its identity. With
      // 4 and 7 ticked, toggling 4 leaves 7, and toggling 9 adds it at the end.
      setSelected(
        (held) => new Set(held.has(productId) ? [...held].filter((id) => id !== productId) : [...held, productId]),
      );
    }, []),
  };
}

interface DialogsProps {
  /**
   * Null keeps the dialog closed. The ids are a copy, so they don't follow the ticks.
   */
  edited: readonly number[] | null;
  removed: readonly number[] | null;
  edit: (productIds: readonly number[] | null) => void;
  remove: (productIds: readonly number[] | null) => void;
  /**
   * For a confirmed action: it closes both dialogs and clears the ticks, whereas cancelling keeps
   * the ticks.
   */
  done: () => void;
  service: ReturnType<typeof useProductQuantityLimits>;
}

function Dialogs({ edited, removed, edit, remove, done, service }: DialogsProps) {
  const { limits, updateBulkLimits, removeBulkLimits } = service;
  const [only, ...others] = edited ?? [];
  // Removal is offered here for a single product that has a limit. For [4, 7] it is not, even when
  // both have one, as the bulk button covers that.
  const hasLimit = only !== undefined && others.length === 0 && !!limits[only];
  return (
    <>
      {edited && (
        <QuantityLimitEditModal
          initialQuantity={commonQuantity(edited, limits)}
          onSubmit={(quantity) => {
            // Closes before the answer is there; `edited` still holds the ids in this closure, so
            // the request gets them.
            done();
            void updateBulkLimits(edited, quantity);
          }}
          onRemove={
            hasLimit
              ? () => {
                  // Swaps this dialog for the confirmation with the same ids. Nothing is removed
                  // yet, and the ticks stay in case the user cancels.
                  edit(null);
                  remove(edited);
                }
              : undefined
          }
          onClose={() => edit(null)}
        />
      )}
      {removed && (
        <ConfirmModal
          visible
          size="small"
          title={
            removed.length > 1
              ? 'labels.productQuantityLimits.confirmRemoveSelectedLimits'
              : 'labels.productQuantityLimits.confirmRemoveLimit'
          }
          onClose={() => remove(null)}
          onSecondaryPress={() => remove(null)}
          secondaryButtonLabel="labels.button.cancel"
          onPrimaryPress={() => {
            done();
            void removeBulkLimits(removed);
          }}
          primaryButtonLabel="labels.button.continue"
        />
      )}
    </>
  );
}

/** What the kitchen has run short of: how many of a product may still be sold, on all cashpoints together. */
export function ProductQuantityLimitsScreen() {
  const isMobile = useDeviceType() === DeviceType.Mobile;
  const styles = useStyles(isMobile);
  const translate = useTranslate();
  const { renderPageHeader } = useContext(PageHeaderContext);
  const service = useProductQuantityLimits();
  const { limits, isLoading, hasFailed, isOnline, loadLimits } = service;
  const { products, productIdsInOrder } = useSelector((state) => state.products);
  const { selected, toggle, clear } = useSelected();
  const [phrase, setPhrase] = useState('');
  const [edited, edit] = useState<readonly number[] | null>(null);
  const [removed, remove] = useState<readonly number[] | null>(null);
  // Keeps its identity between renders, since the list rebuilds its row renderer when this
  // changes.
  const editOne = useCallback((productId: number) => edit([productId]), []);
  const limited = useMemo(() => limitedProducts(limits, phrase), [limits, phrase]);
  const all = useMemo(() => allProducts(productIdsInOrder, products, phrase), [productIdsInOrder, products, phrase]);
  const done = (): void => {
    edit(null);
    remove(null);
    clear();
  };

  const search = (
    <TextInput
      label="labels.productSearch.searchProduct"
      value={phrase}
      onTextChange={(_property, text) => setPhrase(text)}
      leftIcon="search"
      rightIcon={phrase ? 'close' : undefined}
      rightIconPress={() => setPhrase('')}
      returnKeyType="search"
      style={styles.search}
    />
  );
  const size = isMobile ? 'medium' : 'small';
  // False while nothing is ticked, which also hides the cancel button and the foot on mobile.
  // Typing a phrase doesn't clear ticks, so these act on ticked products that the search hides,
  // too.
  const bulkButtons = selected.size > 0 && (
    <>
      <Button
        size={size}
        label="labels.productQuantityLimits.setLimit"
        disabled={!isOnline}
        onPress={() => edit([...selected])}
      />
      <Button
        size={size}
        type="errorSecondary"
        label="labels.productQuantityLimits.removeLimit"
        disabled={!isOnline}
        onPress={() => remove([...selected])}
      />
    </>
  );
  // With limits already in hand a reload leaves the list in view instead of the spinner.
  const isFirstLoad = isLoading && Object.keys(limits).length === 0;
  // The keys must match the route keys below, which pick the list.
  const lists = { limitedProducts: limited, allProducts: all };
  const actions = { limits, selected, toggle, edit: editOne, isOnline };
  return (
    <div className={styles.page}>
      {renderPageHeader({
        title: 'labels.productQuantityLimits.title',
        actions: !isMobile && (
          <>
            {bulkButtons}
            {bulkButtons && <RoundIconButton size="small" icon="close" label="labels.button.cancel" onPress={clear} />}
            {search}
          </>
        ),
      })}
      {isMobile && search}
      {hasFailed && (
        <div className={styles.failure}>
          <TranslatedText value="labels.dataLoadingErrorMessage" accent="error" />
          <Button
            type="secondary"
            size="small"
            label="labels.button.tryAgain"
            loading={isLoading}
            onPress={loadLimits}
          />
        </div>
      )}
      <TabViewContainer
        routes={(['limitedProducts', 'allProducts'] as const).map((key, index) => ({
          key,
          index,
          title: translate(`labels.productQuantityLimits.${key}`),
        }))}
        handleIndexChange={() => {
          // Ticks don't carry over to the other tab, where the same products may not be listed.
          // Changing tabs also fetches the limits again, unless the till is offline.
          clear();
          if (isOnline) void loadLimits();
        }}
        renderScene={({ route }) =>
          route.key === 'limitedProducts' && isFirstLoad ? (
            <Spinner size="large" style={styles.spinner} />
          ) : (
            <QuantityLimitList productIds={lists[route.key]} {...actions} />
          )
        }
      />
      {isMobile && bulkButtons && (
        <div className={styles.foot}>
          <Button type="secondary" size="medium" label="labels.button.cancel" onPress={clear} />
          {bulkButtons}
        </div>
      )}
      <Dialogs edited={edited} removed={removed} edit={edit} remove={remove} done={done} service={service} />
    </div>
  );
}
