/*
 * Lists the gift card products that are tied to no voucher and puts the chosen one on the bill as
 * a row. The products come from the store, filtered and sorted by name; the choice is local and
 * lasts as long as the panel. Confirming adds the row through addInvoiceRow and then closes the
 * dialog.
 */
import { useMemo, useState } from 'react';
import { Button } from '@/components/buttons/Button';
import { SelectableListItem } from '@/components/lists/SelectableListItem';
import { TranslatedText } from '@/components/text/TranslatedText';
import { makeThemedStyles } from '@/components/theme/makeThemedStyles';
import { ProductTypeId } from '@/core/constants/enums';
import { useSelector } from '@/core/store/hooks';
import { sortBy } from '@/core/utils/lists';
import type { PageOperations } from '../types';

interface GiftCardProductListProps extends Pick<PageOperations, 'addInvoiceRow'> {
  /** There is something for it to pay. */
  isUsable: boolean;
  onClose: () => void;
}

const useStyles = makeThemedStyles(({ sizing }) => ({
  list: { display: 'flex', flexDirection: 'column', gap: sizing.spacing[20] },
  confirm: { alignSelf: 'flex-end', marginTop: sizing.spacing[30] },
}));

/** Gift cards without a number are worth their price: the one that the guest hands over is chosen by its name. */
export function GiftCardProductList({ isUsable, addInvoiceRow, onClose }: GiftCardProductListProps) {
  const styles = useStyles();
  const products = useSelector((state) => state.products.products);
  // Holds one product id, so choosing another card replaces the first. It starts empty, so that no
  // card is used without being picked.
  const [chosen, setChosen] = useState<number | null>(null);
  const giftCards = useMemo(() => {
    // A gift card product with a voucherId is left out, since this list adds a plain row and never
    // asks for a number.
    const simple = Object.values(products).filter(
      ({ productTypeId, voucherId }) => productTypeId === ProductTypeId.GiftCard && !voucherId,
    );
    return sortBy(simple, 'productName', false);
  }, [products]);
  const use = (): void => {
    // Discounts are turned off for this row, so that the card keeps counting for its full price.
    if (chosen !== null) addInvoiceRow(chosen, -1, { discountEnabled: false });
    onClose();
  };
  // With nothing to pay the cards can still be selected, but the reason stands above them and
  // confirm stays disabled. An empty list shows its own message, and confirm cannot be enabled
  // because there is nothing to choose.
  return (
    <div className={styles.list}>
      {!isUsable && (
        <TranslatedText textAlign="start" value="labels.giftCards.canNotUseSimpleGiftCard" accent="error" />
      )}
      {giftCards.length === 0 && <TranslatedText value="labels.giftCards.noGiftCards" textAlign="center" />}
      {giftCards.map(({ productId, productName }) => (
        <SelectableListItem
          key={productId}
          title={productName}
          selected={productId === chosen}
          onSelect={() => setChosen(productId)}
        />
      ))}
      <Button
        label="labels.button.confirm"
        disabled={chosen === null || !isUsable}
        onPress={use}
        style={styles.confirm}
        testID="useSimpleGiftCard"
      />
    </div>
  );
}
