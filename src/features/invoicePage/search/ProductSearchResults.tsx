/*
 * Lists the found products with their number, barcode, package size and price, and adds the
 * pressed one to the bill. The search result comes from the caller, while the page context gives
 * the action that adds a row and the forced price class. One price class is worked out for the
 * whole list, and each row looks up its own price in it. The callbacks are memoised so that the
 * virtual list gets a new renderer only when prices or handlers change.
 */
import { useCallback, useMemo } from 'react';
import type { IconName } from '@/components/icons/glyphs';
import { Icon } from '@/components/icons/Icon';
import { VirtualList } from '@/components/lists/VirtualList';
import { Pressable } from '@/components/press/Pressable';
import { PRESSED } from '@/components/press/pressFeedback';
import { ThemedText } from '@/components/text/ThemedText';
import { TranslatedText } from '@/components/text/TranslatedText';
import { makeThemedStyles } from '@/components/theme/makeThemedStyles';
import { useDispatch, useSelector } from '@/core/store/hooks';
import { moneyText } from '@/core/utils/money';
import type { PriceClass } from '@/features/discounts/types';
import { getPriceClassInForce } from '@/features/prices/operations/priceClassInForce';
import { useInvoicePageContext } from '../pageContext';
import type { FoundProduct } from './rules/filterProducts';
import type { ProductSearch } from './useProductSearch';

/**
 * The negative outline offset draws the focus ring inside the row, where the list's edge cannot
 * cut it off.
 */
const useStyles = makeThemedStyles(({ colors, sizing }) => ({
  list: { flex: 1, minHeight: 0 },
  row: {
    display: 'flex',
    alignItems: 'center',
    gap: sizing.spacing[30],
    borderBottom: `1px solid ${colors.border.light}`,
    width: '100%',
    minHeight: 60,
    padding: `${sizing.spacing[20]}px ${sizing.spacing[30]}px`,
    background: colors.backgroundColors.lighter,
    '&:focus-visible': { outlineOffset: -3 },
    [PRESSED]: { background: colors.selection.pressedBackground },
  },
  texts: { flex: 1, minWidth: 0 },
  marks: { display: 'flex', flexWrap: 'wrap', columnGap: sizing.spacing[40], color: colors.font.secondary },
  mark: { display: 'flex', alignItems: 'center', gap: 4 },
  empty: { padding: sizing.spacing[60] },
}));

/**
 * Draws nothing for a missing or empty text, nor for 0, so the rows can pass optional values
 * without checking them.
 */
function Mark({ icon, text }: { icon: IconName; text: string | number | null | undefined }) {
  const styles = useStyles();
  if (!text) return null;
  return (
    <span className={styles.mark}>
      <Icon name={icon} size={14} />
      <ThemedText size="sm" accent="inherit">
        {text}
      </ThemedText>
    </span>
  );
}

interface ResultRowProps {
  item: FoundProduct;
  priceClass: PriceClass | null;
  handleProductSelect: (product: FoundProduct) => void;
}

function ProductSearchResultRow({ item, priceClass, handleProductSelect }: ResultRowProps) {
  const styles = useStyles();
  // Only an undefined quantity becomes 1. The package mark needs more than one: 6 is shown as 6,
  // while 1 shows no mark. The barcode by which the product was found goes before its default one,
  // which stands in when the search was by name or number.
  const { productId, productName, productNumber, barcode, defaultBarcode, packageQuantity = 1 } = item;
  // Undefined when no price class is in force or it has no price for this product, and then '-' is
  // shown. A price of 0 is a price and is shown as money.
  const price = priceClass?.prices[productId];
  return (
    <Pressable style={styles.row} onPress={() => handleProductSelect(item)} testID={`found-${productName}`}>
      <span className={styles.texts}>
        <ThemedText size="lg" fontWeight={600} lineHeight={1.25} numberOfLines={2}>
          {productName}
        </ThemedText>
        <span className={styles.marks}>
          <Mark icon="MaterialCommunityIcons/tag-outline" text={productNumber} />
          <Mark icon="MaterialCommunityIcons/barcode" text={barcode ?? defaultBarcode} />
          <Mark
            icon="MaterialCommunityIcons/package-variant-closed"
            text={packageQuantity > 1 ? packageQuantity : null}
          />
        </span>
      </span>
      <ThemedText size="lg" fontWeight={600}>
        {price === undefined ? '-' : moneyText(price)}
      </ThemedText>
    </Pressable>
  );
}

/**
 * A barcode search can list one product several times, so the id alone would give duplicate keys.
 * Product 2 without a default barcode, found by 764010 and 640199, gives '2--764010' and
 * '2--640199', as join leaves an undefined part empty.
 */
const keyOf = ({ productId, defaultBarcode, barcode }: FoundProduct): string =>
  [productId, defaultBarcode, barcode].join('-');

/** The prices that hold when the search is opened, or when the bill gets others. */
function usePriceClass(): PriceClass | null {
  const dispatch = useDispatch();
  const forced = useInvoicePageContext((page) => page.forcedSalePriceGid);
  // Read only so that the memo below runs again when it changes. The price class is worked out
  // through dispatch, so its reading of the store is hidden from React; without this the list
  // would keep showing old prices.
  const classes = useSelector((state) => state.discounts.salePriceGroupsWithPrices);
  // biome-ignore lint/correctness/useExhaustiveDependencies: other price classes, other prices
  return useMemo(() => dispatch(getPriceClassInForce(forced)), [dispatch, forced, classes]);
}

interface ProductSearchResultsProps {
  search: ProductSearch;
  onChosen: () => void;
}

/** What was found; a press sells it. */
export function ProductSearchResults({ search: { found, phrase, by }, onChosen }: ProductSearchResultsProps) {
  const styles = useStyles();
  const addInvoiceRow = useInvoicePageContext((page) => page.addInvoiceRow);
  const priceClass = usePriceClass();
  const select = useCallback(
    ({ productId, packageQuantity }: FoundProduct) => {
      // In both search screens this closes the search and so unmounts the list. The row can still
      // be added afterwards, because addInvoiceRow comes from the page context and not from this
      // component.
      onChosen();
      // A package barcode that holds 6 adds 6. A missing quantity or 0 is passed as undefined,
      // which leaves the amount to addInvoiceRow.
      addInvoiceRow(productId, packageQuantity || undefined);
    },
    [addInvoiceRow, onChosen],
  );
  const renderItem = useCallback(
    (item: FoundProduct) => <ProductSearchResultRow item={item} priceClass={priceClass} handleProductSelect={select} />,
    [priceClass, select],
  );
  // The key uses the phrase and not the text being typed, so the list is rebuilt once typing
  // pauses and not at each letter.
  return (
    <VirtualList
      // Another search begins at the top.
      key={`${by}-${phrase}`}
      items={found}
      itemKey={keyOf}
      renderItem={renderItem}
      estimatedItemSize={60}
      empty={
        <TranslatedText
          value="labels.noResults"
          fontStyle="italic"
          accent="secondary"
          textAlign="center"
          style={styles.empty}
        />
      }
      style={styles.list}
      testID="productSearchResults"
    />
  );
}
