/*
 * Edits one row of the draft in a dialog, or composes a new one. Product, quantity and comment are
 * held locally until saving, so cancelling leaves the draft untouched. For a new row the product
 * search comes first, and choosing a product swaps the search for its name. Saving and removing
 * are handed to the caller, which changes the draft and closes the editor.
 */
import { useMemo, useState } from 'react';
import { Button } from '@/components/buttons/Button';
import { RoundIconButton } from '@/components/buttons/RoundIconButton';
import { ConfirmModal } from '@/components/dialogs/ConfirmModal';
import { NumberInput } from '@/components/inputs/NumberInput';
import { TextInput } from '@/components/inputs/TextInput';
import { Pressable } from '@/components/press/Pressable';
import { PRESSED } from '@/components/press/pressFeedback';
import { ThemedText } from '@/components/text/ThemedText';
import { makeThemedStyles } from '@/components/theme/makeThemedStyles';
import { DECIMALS_TO_ROUND } from '@/core/constants/formats';
import { useSelector } from '@/core/store/hooks';
import { roundQuantity } from '@/core/utils/numbers';
import { selectProduct } from '@/features/catalog/selectors';
import { selectWriteOffDraft } from '../selectors';
import type { WriteOffRow } from '../types';

const DEFAULT_ROW_QUANTITY = 1;
/**
 * The results are rendered in full, not virtualised, so their number is capped.
 */
const MOST_RESULTS = 30;

const useStyles = makeThemedStyles(({ colors, sizing }) => ({
  form: { display: 'flex', flexDirection: 'column', gap: sizing.spacing[40] },
  results: { maxHeight: 220, overflowY: 'auto' },
  result: {
    display: 'flex',
    alignItems: 'center',
    borderBottom: `1px solid ${colors.border.light}`,
    width: '100%',
    minHeight: 44,
    textAlign: 'left',
    [PRESSED]: { background: colors.selection.pressedBackground },
  },
  product: { display: 'flex', alignItems: 'center', justifyContent: 'space-between', gap: sizing.spacing[30] },
  quantity: { display: 'flex', alignItems: 'center', gap: sizing.spacing[30] },
  field: { flex: 1 },
}));

/** The products by name that the draft lacks. */
function useResults(searched: string) {
  const { products, productIdsInOrder } = useSelector((state) => state.products);
  const { rows } = useSelector(selectWriteOffDraft);
  // Goes through the catalogue again only when the catalogue, the draft's rows or the phrase has
  // changed.
  return useMemo(() => {
    // An empty phrase is part of every name, so before anything is typed the list offers the first
    // 30 products that the draft lacks.
    const phrase = searched.trim().toLowerCase();
    // Products already in the draft are left out, because saving one as a new row would replace
    // the row it has.
    const taken = new Set(rows.map(({ productId }) => productId));
    const found = [];
    for (const id of productIdsInOrder) {
      const name = products[id]?.productName ?? '';
      if (!taken.has(id) && name.toLowerCase().includes(phrase)) found.push({ id, name });
      // Stops at the 30th hit, so the catalogue's order decides which matches are shown.
      if (found.length === MOST_RESULTS) break;
    }
    return found;
  }, [products, productIdsInOrder, rows, searched]);
}

/**
 * Unmounts as soon as a product is chosen and loses its phrase with that, so changing the product
 * starts from an empty search.
 */
function ProductSearch({ choose }: { choose: (productId: number) => void }) {
  const styles = useStyles();
  const [searched, setSearched] = useState('');
  const results = useResults(searched);
  return (
    <>
      <TextInput
        label="labels.productSearch.searchProduct"
        leftIcon="search"
        autoFocus
        value={searched}
        onTextChange={(_name, text) => setSearched(text)}
        testID="writeOffSearch"
      />
      {results.length > 0 && (
        <div className={styles.results}>
          {results.map(({ id, name }) => (
            <Pressable key={id} style={styles.result} onPress={() => choose(id)}>
              <ThemedText>{name}</ThemedText>
            </Pressable>
          ))}
        </div>
      )}
    </>
  );
}

interface QuantityLineProps {
  text: string;
  setText: (text: string) => void;
  unit: string | undefined;
}

function QuantityLine({ text, setText, unit }: QuantityLineProps) {
  const styles = useStyles();
  // An empty field counts as 0: the minus button is off and plus leads to 1. Minus works only
  // above 1, so it goes from 2 to 1 and no further; smaller amounts have to be typed.
  const quantity = Number(text);
  const step = (by: number) => setText(String(roundQuantity(quantity + by)));
  return (
    <div className={styles.quantity}>
      <RoundIconButton
        icon="remove"
        translateLabel={false}
        label="-1"
        disabled={quantity <= 1}
        onPress={() => step(-1)}
      />
      <NumberInput
        label="labels.writeOff.quantity"
        value={text}
        onTextChange={(_name, typed) => setText(typed)}
        allowNegative={false}
        toFixedDecimal={DECIMALS_TO_ROUND}
        selectTextOnFocus
        right={unit && <ThemedText accent="secondary">{unit}</ThemedText>}
        style={styles.field}
        testID="writeOffQuantity"
      />
      <RoundIconButton icon="add" translateLabel={false} label="+1" onPress={() => step(1)} />
    </div>
  );
}

/**
 * An existing row keeps its product, and only a new one offers to change it. The id is what the
 * reducer finds rows by, so another id would add a second row and leave the old one standing.
 */
interface WriteOffRowEditorProps {
  /** Nothing for a new row. */
  row: WriteOffRow | null;
  onClose: () => void;
  save: (row: WriteOffRow) => void;
  remove: (productId: number) => void;
}

/** Lives as long as it is open, and so begins anew each time. */
export function WriteOffRowEditor({ row, onClose, save, remove }: WriteOffRowEditorProps) {
  const styles = useStyles();
  // These three states read the row on mount only. The page gives the editor a key per edited row,
  // so another row means a fresh mount.
  const [productId, setProductId] = useState(row?.productId ?? null);
  // Held as text, so that half-typed input isn't rewritten while the user is typing.
  const [quantityText, setQuantityText] = useState(String(row?.quantity ?? DEFAULT_ROW_QUANTITY));
  const [comment, setComment] = useState(row?.comment ?? '');
  const product = useSelector((state) => (productId === null ? undefined : selectProduct(state, productId)));
  // Rounded before the check, so an amount that rounds to 0 can't be saved either. The test is
  // written as !(quantity > 0) because NaN fails each comparison: quantity <= 0 would be false for
  // it and leave the button enabled.
  const quantity = roundQuantity(Number(quantityText));
  return (
    <ConfirmModal
      visible
      size="small"
      title={row ? 'labels.writeOff.editRow' : 'labels.writeOff.addRow'}
      primaryButtonLabel="labels.button.save"
      secondaryButtonLabel="labels.button.cancel"
      primaryDisabled={productId === null || !(quantity > 0)}
      onPrimaryPress={() => productId !== null && save({ productId, quantity, comment: comment.trim() })}
      onSecondaryPress={onClose}
      onClose={onClose}
      customFooterComponent={
        row && (
          <Button
            type="errorSecondary"
            label="labels.writeOff.removeRow"
            onPress={() => remove(row.productId)}
            testID="removeRow"
          />
        )
      }
    >
      <div className={styles.form}>
        {productId === null ? (
          <ProductSearch choose={setProductId} />
        ) : (
          <div className={styles.product}>
            <ThemedText fontWeight={600}>{product?.productName ?? `#${productId}`}</ThemedText>
            {!row && (
              <Button
                type="text"
                size="small"
                label="labels.writeOff.changeProduct"
                onPress={() => setProductId(null)}
              />
            )}
          </div>
        )}
        <QuantityLine text={quantityText} setText={setQuantityText} unit={product?.mainUnit} />
        <TextInput
          label="labels.writeOff.rowComment"
          value={comment}
          onTextChange={(_name, text) => setComment(text)}
          testID="writeOffRowComment"
        />
      </div>
    </ConfirmModal>
  );
}
