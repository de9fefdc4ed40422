/*
 * Offers the actions for one row as a grid of buttons and opens the dialog that belongs to each.
 * Which buttons appear depends on the waiter's rights, the row and the bill, mostly through
 * invoiceRowRights. The drawer leaves this panel out for a fixed row, and the panel doesn't test
 * for that itself. Deleting goes through the `changes` passed in, while sharing, discounts and
 * prices have dialogs of their own.
 */
import { useState } from 'react';
import { ConfirmModal } from '@/components/dialogs/ConfirmModal';
import type { IconName } from '@/components/icons/glyphs';
import { Icon } from '@/components/icons/Icon';
import { Pressable } from '@/components/press/Pressable';
import { PRESSED } from '@/components/press/pressFeedback';
import { ThemedText } from '@/components/text/ThemedText';
import { cx } from '@/components/theme/cx';
import { makeThemedStyles } from '@/components/theme/makeThemedStyles';
import { useAppTheme } from '@/components/theme/ThemeProvider';
import { useSelector } from '@/core/store/hooks';
import { getProdAttribute } from '@/features/catalog/rules/attributes';
import type { Invoice, InvoiceRow } from '@/features/invoice/types';
import type { PlainTranslationKey } from '@/translations/key';
import { useTranslate } from '@/translations/useTranslate';
import { RowDiscountPicker } from '../discounts/RowDiscountPicker';
import { selectHasGuestNumbers } from '../guests/selectors';
import { nameOf } from '../rows/RowTexts';
import type { RowSurroundings } from '../rows/rowSurroundings';
import { invoiceRowRights } from '../rows/rules/invoiceRowRights';
import { goesToKitchen } from '../rows/rules/rowPermissions';
import type { RowChanges } from '../rows/useRowChanges';
import { RowPriceChangeModal } from './RowPriceChangeModal';
import { SplitRowClientsModal } from './SplitRowClientsModal';

interface RowActionsPanelProps {
  invoice: Invoice;
  row: InvoiceRow;
  shop: RowSurroundings;
  /**
   * Has to be the same object that the drawer uses, because the drawer draws its dialog.
   */
  changes: RowChanges;
  /** A discount would take something off the row. */
  mayDiscount: boolean;
}

/**
 * The buttons stand in two equal columns, so a missing action lets the next one move up instead of
 * leaving a gap.
 */
const useStyles = makeThemedStyles(({ colors, sizing }) => ({
  actions: { display: 'grid', gridTemplateColumns: '1fr 1fr', gap: sizing.spacing[20] },
  action: {
    display: 'flex',
    flexDirection: 'column',
    alignItems: 'center',
    justifyContent: 'center',
    gap: 4,
    border: `1px solid ${colors.border.light}`,
    borderRadius: sizing.borderRadius.md,
    minHeight: 84,
    padding: sizing.spacing[20],
    background: colors.backgroundColors.lighter,
    color: colors.font.link,
    [PRESSED]: { background: colors.selection.pressedBackground },
  },
  dangerous: { color: colors.font.error },
}));

interface ActionProps {
  icon: IconName;
  label: PlainTranslationKey;
  onPress: () => void;
  isDangerous?: boolean;
}

/**
 * The label inherits its colour from the button, so isDangerous needs to change only one style.
 * The test id is built from the translation key and therefore stays the same in every language.
 */
function Action({ icon, label, onPress, isDangerous = false }: ActionProps) {
  const styles = useStyles();
  const translate = useTranslate();
  const { sizing } = useAppTheme();
  return (
    <Pressable
      style={cx(styles.action, isDangerous && styles.dangerous)}
      onPress={onPress}
      testID={`row-action-${label}`}
    >
      <Icon name={icon} size={sizing.iconSize.md} />
      <ThemedText fontWeight={600} accent="inherit" textAlign="center">
        {translate(label)}
      </ThemedText>
    </Pressable>
  );
}

/** Shared by weight nobody could say who got how much. */
function useMayShare({ invoice, row, shop }: RowActionsPanelProps): boolean {
  // Both selectors run before anything is decided, as hooks may not be skipped by a condition.
  const hasGuests = useSelector(selectHasGuestNumbers);
  const attributes = useSelector((state) => state.products.productAttributes);
  const isWeighed = !!getProdAttribute(attributes, row.productId, 'product_scale_automation').booleanValue;
  return hasGuests && !isWeighed && invoiceRowRights.canSplitRow(invoice, row, shop);
}

/** What can be done with one row. */
export function RowActionsPanel(props: RowActionsPanelProps) {
  const styles = useStyles();
  const translate = useTranslate();
  const { invoice, row, shop, changes } = props;
  // Narrows what the drawer allows: a row that returns an earlier one gets no new discount here.
  // The value is tested again where the picker is drawn, so an open picker goes away when the
  // discount is no longer allowed.
  const mayDiscount = props.mayDiscount && !row.originalDocRowId;
  // One state for all four dialogs, so that no two of them are open together; null means none.
  const [dialog, open] = useState<'share' | 'discount' | 'price' | 'delete' | null>(null);
  const mayShare = useMayShare(props);
  const isCooked = goesToKitchen(row, shop);
  // Whether the row goes to the kitchen is passed along, as it bears on the right to delete. On
  // pressing the button, a row whose deletion needs a reason goes straight to changes.remove();
  // any other must be confirmed in the dialog below first.
  const mayDelete = invoiceRowRights.canDeleteRow(row, shop.rights, shop, isCooked);
  const close = () => open(null);
  return (
    <div className={styles.actions}>
      {mayShare && <Action icon="call-split" label="labels.splitRow" onPress={() => open('share')} />}
      {mayDiscount && (
        <Action
          icon="MaterialCommunityIcons/percent-outline"
          label="labels.discounts.applyDiscount"
          onPress={() => open('discount')}
        />
      )}
      {invoiceRowRights.canOverridePrice(invoice, row, shop.rights) && (
        <Action icon="edit" label="labels.newUnitPrice" onPress={() => open('price')} />
      )}
      {mayDelete && (
        <Action
          icon="delete"
          label="labels.deleteRow"
          isDangerous
          onPress={() => (changes.needsReason(false) ? changes.remove() : open('delete'))}
        />
      )}
      {dialog === 'share' && <SplitRowClientsModal row={row} onClose={close} />}
      {dialog === 'discount' && mayDiscount && <RowDiscountPicker invoice={invoice} row={row} onClose={close} />}
      {dialog === 'price' && <RowPriceChangeModal row={row} precision={shop.precision} onClose={close} />}
      {dialog === 'delete' && (
        <ConfirmModal
          visible
          size="small"
          title={translate('labels.kds.kdsRowDeleteConfirmation', { productName: nameOf(row, shop) })}
          translateTitle={false}
          onClose={close}
          onSecondaryPress={close}
          secondaryButtonLabel="labels.button.cancel"
          onPrimaryPress={() => {
            // The dialog is closed before the row is removed, because the panel itself may
            // disappear along with the row.
            close();
            changes.remove();
          }}
          primaryButtonLabel="labels.button.delete"
          primaryButtonProps={{ type: 'errorPrimary' }}
        />
      )}
    </div>
  );
}
