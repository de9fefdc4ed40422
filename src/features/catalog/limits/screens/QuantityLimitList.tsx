/*
 * Shows the given products in a virtual list, each with a tick box, what is left of it and a
 * button to set or change its limit. It keeps no state of its own: ticks and limits come in as
 * props, and `toggle` and `edit` report back to the owner. Each row looks up its product's name in
 * the store, so the list needs just the ids. On mobile the heading goes and the quantity moves
 * below the name.
 */
import { useCallback } from 'react';
import { Button } from '@/components/buttons/Button';
import { Checkbox } from '@/components/controls/Checkbox';
import { VirtualList } from '@/components/lists/VirtualList';
import { ThemedText } from '@/components/text/ThemedText';
import { TranslatedText } from '@/components/text/TranslatedText';
import { DeviceType, useDeviceType } from '@/components/theme/deviceType';
import { makeThemedStyles } from '@/components/theme/makeThemedStyles';
import { useSelector } from '@/core/store/hooks';
import { useTranslate } from '@/translations/useTranslate';
import { selectProduct } from '../../selectors';
import type { QuantityLimit } from '../../types';

/**
 * Shared by the list and its rows, which get them unchanged.
 */
interface RowActions {
  limits: Readonly<Record<number, QuantityLimit>>;
  selected: ReadonlySet<number>;
  toggle: (productId: number) => void;
  edit: (productId: number) => void;
  /**
   * Offline the limit buttons are disabled, but products can still be ticked.
   */
  isOnline: boolean;
}

const useStyles = makeThemedStyles(({ colors, sizing }) => ({
  list: { display: 'flex', flexDirection: 'column', flex: 1, minHeight: 0 },
  row: {
    display: 'flex',
    alignItems: 'center',
    gap: sizing.spacing[30],
    borderBottom: `1px solid ${colors.border.light}`,
    minHeight: 60,
    padding: `${sizing.spacing[20]}px ${sizing.spacing[30]}px`,
    background: colors.backgroundColors.lighter,
  },
  heading: { minHeight: 44, background: 'transparent' },
  name: { flex: 1, minWidth: 0 },
  quantity: { width: 140 },
  /** As wide as the longest button that stands below it. */
  button: { display: 'flex', justifyContent: 'flex-end', width: 230 },
  none: { padding: sizing.spacing[60] },
}));

function Row({ productId, limits, selected, toggle, edit, isOnline }: RowActions & { productId: number }) {
  const styles = useStyles();
  const translate = useTranslate();
  const isMobile = useDeviceType() === DeviceType.Mobile;
  const name =
    useSelector((state) => selectProduct(state, productId)?.productName) ?? translate('labels.unknownProductNameLabel');
  // Undefined means no limit, while 0 means none left. The checks below compare with undefined for
  // that reason: a product at 0 shows its 0 and offers updating, not setting.
  const left = limits[productId]?.availableQuantity;
  return (
    <div className={styles.row}>
      <div className={styles.name}>
        <Checkbox
          label={name}
          translateLabel={false}
          checked={selected.has(productId)}
          onChange={() => toggle(productId)}
        />
        {isMobile && left !== undefined && (
          <ThemedText size="sm" accent="secondary">
            {`${translate('labels.productQuantityLimits.availableQuantity')}: ${left}`}
          </ThemedText>
        )}
      </div>
      {!isMobile && <ThemedText style={styles.quantity}>{left}</ThemedText>}
      <div className={isMobile ? undefined : styles.button}>
        <Button
          size="small"
          type={left === undefined ? 'primary' : 'secondary'}
          leftIcon={left === undefined ? undefined : 'edit'}
          label={`labels.productQuantityLimits.${left === undefined ? 'setLimit' : 'updateLimit'}` as const}
          disabled={!isOnline}
          onPress={() => edit(productId)}
        />
      </div>
    </div>
  );
}

/** Products with what is left of each. */
export function QuantityLimitList({ productIds, ...actions }: RowActions & { productIds: readonly number[] }) {
  const styles = useStyles();
  const isMobile = useDeviceType() === DeviceType.Mobile;
  // Taken apart because the rest object `actions` is new at each render and would defeat the
  // callback below as a dependency.
  const { limits, selected, toggle, edit, isOnline } = actions;
  // The renderer changes only when one of these values does. `limits` and `selected` must be among
  // them, or rows would go on showing old quantities and ticks.
  const renderItem = useCallback(
    (productId: number) => <Row {...{ productId, limits, selected, toggle, edit, isOnline }} />,
    [limits, selected, toggle, edit, isOnline],
  );
  // The heading borrows the row's styles and ends in an empty span as wide as the button column,
  // so that its texts stand above their columns. The text for an empty list also appears when a
  // search leaves no products.
  return (
    <div className={styles.list}>
      {!isMobile && (
        <div className={`${styles.row} ${styles.heading}`}>
          <TranslatedText value="labels.orders.product" accent="secondary" style={styles.name} />
          <TranslatedText
            value="labels.productQuantityLimits.availableQuantity"
            accent="secondary"
            style={styles.quantity}
          />
          <span className={styles.button} />
        </div>
      )}
      <VirtualList
        items={productIds}
        itemKey={(productId) => productId}
        renderItem={renderItem}
        estimatedItemSize={61}
        empty={
          <TranslatedText
            value="labels.productQuantityLimits.noLimits"
            size="lg"
            fontStyle="italic"
            textAlign="center"
            style={styles.none}
          />
        }
      />
    </div>
  );
}
