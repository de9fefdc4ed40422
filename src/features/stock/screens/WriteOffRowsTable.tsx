/*
 * Lists the draft's rows, each with a button that reports its product id to edit. The table gets
 * plain rows and hands them to a virtual list, and each item looks up its own product in the store
 * for the name and unit. Wide screens get columns under a header, mobile gets the amount and
 * comment beneath the name, and an empty draft gets a notice in place of the list.
 */
import { useCallback } from 'react';
import { RoundIconButton } from '@/components/buttons/RoundIconButton';
import { VirtualList } from '@/components/lists/VirtualList';
import { ThemedText } from '@/components/text/ThemedText';
import { TranslatedText } from '@/components/text/TranslatedText';
import { DeviceType, useDeviceType } from '@/components/theme/deviceType';
import { makeThemedStyles } from '@/components/theme/makeThemedStyles';
import { useSelector } from '@/core/store/hooks';
import { selectProduct } from '@/features/catalog/selectors';
import type { WriteOffRow } from '../types';

/**
 * Shared by the header and the items, so that the columns line up; the name has no fixed width and
 * takes the remaining space.
 */
const WRITE_OFF_COLUMN_WIDTH = { quantity: 140, comment: 220, action: 80 };

interface RowItemProps {
  row: WriteOffRow;
  edit: (productId: number) => void;
  disabled: boolean;
}

const useStyles = makeThemedStyles(({ colors, sizing }) => ({
  /** On a low screen the page scrolls, rather than that nothing is left of the rows. */
  table: { display: 'flex', flex: 1, flexDirection: 'column', minHeight: 180 },
  row: {
    display: 'flex',
    alignItems: 'center',
    gap: sizing.spacing[30],
    borderBottom: `1px solid ${colors.border.light}`,
    minHeight: 60,
    paddingBlock: sizing.spacing[20],
  },
  rows: { flex: 1 },
  name: { flex: 1, minWidth: 0 },
  quantity: { width: WRITE_OFF_COLUMN_WIDTH.quantity },
  comment: { width: WRITE_OFF_COLUMN_WIDTH.comment },
  action: { display: 'flex', justifyContent: 'flex-end', width: WRITE_OFF_COLUMN_WIDTH.action },
  details: { display: 'flex', gap: sizing.spacing[30] },
  empty: { display: 'flex', flex: 1, alignItems: 'center', justifyContent: 'center' },
}));

/**
 * Selects its product by itself, so a change to one product doesn't have to pass through the whole
 * table.
 */
function WriteOffRowItem({ row, edit, disabled }: RowItemProps) {
  const { productId, quantity, comment } = row;
  const styles = useStyles();
  const isMobile = useDeviceType() === DeviceType.Mobile;
  const product = useSelector((state) => selectProduct(state, productId));
  // A product that the catalogue doesn't yield still gets a readable line: id 12 shows as #12.
  const name = product?.productName ?? `#${productId}`;
  // The trim drops the space that remains when there is no unit: 3 with kg gives "3 kg", 3 without
  // a unit gives "3".
  const amount = `${quantity} ${product?.mainUnit ?? ''}`.trim();
  const button = (
    <RoundIconButton
      icon="pencil-outline"
      size="small"
      label="labels.writeOff.editRow"
      disabled={disabled}
      onPress={() => edit(productId)}
      testID={`editRow-${productId}`}
    />
  );
  if (isMobile) {
    return (
      <div className={styles.row}>
        <div className={styles.name}>
          <ThemedText fontWeight={600}>{name}</ThemedText>
          <div className={styles.details}>
            <ThemedText size="sm">{amount}</ThemedText>
            <ThemedText size="sm" accent="secondary">
              {comment}
            </ThemedText>
          </div>
        </div>
        {button}
      </div>
    );
  }
  return (
    <div className={styles.row}>
      <ThemedText style={styles.name}>{name}</ThemedText>
      <ThemedText style={styles.quantity}>{amount}</ThemedText>
      <ThemedText accent="secondary" style={styles.comment}>
        {comment}
      </ThemedText>
      <div className={styles.action}>{button}</div>
    </div>
  );
}

interface WriteOffRowsTableProps {
  rows: readonly WriteOffRow[];
  edit: (productId: number) => void;
  disabled: boolean;
}

/**
 * The action column has no caption and so isn't listed; the header ends in an empty cell of the
 * same width instead. The const assertion keeps the names literal, as the translation keys and the
 * lookup in columnStyles need.
 */
const COLUMNS = ['product', 'quantity', 'comment'] as const;

export function WriteOffRowsTable({ rows, edit, disabled }: WriteOffRowsTableProps) {
  const styles = useStyles();
  const isMobile = useDeviceType() === DeviceType.Mobile;
  // Stays the same function until edit or disabled changes, which is why the caller should pass a
  // stable edit. Both have to be dependencies: without disabled, the items would go on using the
  // old flag when a submission begins.
  const renderItem = useCallback(
    (row: WriteOffRow) => <WriteOffRowItem row={row} edit={edit} disabled={disabled} />,
    [edit, disabled],
  );
  // Comes after the hooks on purpose: React needs the same hooks in the same order on each render,
  // whether there are rows or not.
  if (!rows.length) {
    return (
      <div className={styles.empty}>
        <TranslatedText value="labels.writeOff.noRows" size="lg" accent="secondary" fontStyle="italic" />
      </div>
    );
  }
  // The keys match the entries of COLUMNS, so a new column needs a style here as well.
  const columnStyles = { product: styles.name, quantity: styles.quantity, comment: styles.comment };
  return (
    <div className={styles.table}>
      {!isMobile && (
        <div className={styles.row}>
          {COLUMNS.map((column) => (
            <TranslatedText
              key={column}
              value={`labels.writeOff.column.${column}`}
              size="sm"
              accent="primaryMuted"
              fontWeight={600}
              style={columnStyles[column]}
            />
          ))}
          <div className={styles.action} />
        </div>
      )}
      <VirtualList
        items={rows}
        itemKey={({ productId }) => productId}
        renderItem={renderItem}
        estimatedItemSize={61}
        style={styles.rows}
      />
    </div>
  );
}
