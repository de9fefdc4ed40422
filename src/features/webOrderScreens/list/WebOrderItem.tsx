/*
 * Draws one order in the list: its platform, its title, the way the guest gets it and the time
 * label. A press selects the order; holding it for two seconds asks for a change of its status,
 * unless it is ready or declined. kindOf picks icon and text by delivery type and leaves orders
 * from a table to tableKind, which may need the bill to find the number. The exported form is
 * memoized, so a row isn't drawn again just because the list is.
 */
import { memo } from 'react';
import type { IconName } from '@/components/icons/glyphs';
import { Icon } from '@/components/icons/Icon';
import { Pressable } from '@/components/press/Pressable';
import { PRESSED } from '@/components/press/pressFeedback';
import { ThemedText } from '@/components/text/ThemedText';
import { cx } from '@/components/theme/cx';
import { makeThemedStyles } from '@/components/theme/makeThemedStyles';
import { addAlphaToColor } from '@/core/utils/colors';
import { OrderDeliveryPlatform } from '@/features/webOrders/rules/deliveryPlatforms';
import { WebOrderDeliveryStatus } from '@/features/webOrders/rules/orderStates';
import { orderTitle } from '@/features/webOrders/rules/orderTexts';
import type { WebOrder } from '@/features/webOrders/types';
import { translate } from '@/translations/translate';
import { useTranslate } from '@/translations/useTranslate';
import { DeliveryPlatformBadge } from '../DeliveryPlatformBadge';
import type { OrderBill } from '../useOrderBill';
import { useOrderBill } from '../useOrderBill';
import { DeliveryTimeLabel } from './DeliveryTimeLabel';

/**
 * Typed as plain numbers, so that includes accepts any status. Orders in these states can't be
 * held.
 */
const FINISHED: readonly number[] = [WebOrderDeliveryStatus.ready, WebOrderDeliveryStatus.declined];
/** So long an order is held until its state can be changed by force. */
const HOLD = 2000;

/**
 * While an open order is pressed, a coloured bar grows across it. Its delay of 0.3 s and its
 * growth of 1.7 s make 2 s, the length of HOLD, so these have to change together. The children are
 * positioned, which paints them above the bar, and the hidden overflow cuts the bar off at the
 * rounded corners.
 */
const useStyles = makeThemedStyles(({ colors, sizing }) => ({
  item: {
    position: 'relative',
    display: 'flex',
    alignItems: 'center',
    gap: sizing.spacing[30],
    overflow: 'hidden',
    border: `2px solid ${colors.border.light}`,
    borderRadius: sizing.borderRadius.sm,
    width: '100%',
    minHeight: 72,
    padding: sizing.spacing[25],
    background: colors.backgroundColors.lighter,
    '& > *': { position: 'relative' },
  },
  holdable: {
    '&::before': {
      content: '""',
      position: 'absolute',
      insetBlock: 0,
      insetInlineStart: 0,
      width: 0,
      background: addAlphaToColor(colors.button.primary.background, 0.6),
      transition: 'width 0.2s',
    },
    [PRESSED]: { '&::before': { width: '100%', transition: 'width 1.7s linear 0.3s' } },
  },
  selected: { borderColor: colors.button.primary.border },
  hasCourier: { borderColor: colors.backgroundColors.success },
  texts: { flex: 1, minWidth: 0 },
  kind: { display: 'flex', alignItems: 'center', gap: 4 },
}));

interface Kind {
  icon: IconName;
  text: string;
}

/**
 * The order's own table comes first, then the bill's and, for one platform, the delivery address.
 * When none of them is there, the text goes without a number.
 */
function tableKind({ table, deliveryAddress, deliveryPlatform }: WebOrder, bill: OrderBill | undefined): Kind {
  const isOwn = deliveryPlatform === OrderDeliveryPlatform.ZORVI_LAMU;
  const place = table || bill?.tableId || (isOwn && deliveryAddress);
  return {
    icon: 'table-chair',
    text: place
      ? translate('labels.openInvoices.fromTableWithNumber', { table: place })
      : translate('labels.openInvoices.fromTable'),
  };
}

/**
 * Undefined for an unknown delivery type; the row then leaves out the line with icon and text.
 */
function kindOf(order: WebOrder, bill: OrderBill | undefined): Kind | undefined {
  switch (order.deliveryType) {
    case 1:
      return { icon: 'shopping-outline', text: translate('labels.orderInvoice.takeaway') };
    case 2:
      // A courier counts as selected once an arrival is estimated; one without an estimate still
      // gives the moped.
      return order.courier?.estimatedArrival
        ? { icon: 'checkbox-marked-circle-outline', text: translate('labels.webOrders.orderInfo.courierSelected') }
        : { icon: 'moped', text: translate('labels.orderInvoice.delivery') };
    case 3:
      return tableKind(order, bill);
    case 4:
      return { icon: 'truck-delivery', text: translate('labels.orderInvoice.selfDelivery') };
    default:
      return undefined;
  }
}

/**
 * Both callbacks take the id, so the list can hand the same two functions to all rows. A new
 * closure for each row would make memo useless.
 */
interface ItemProps {
  order: WebOrder;
  isSelected: boolean;
  select: (orderId: number) => void;
  changeStatus: (orderId: number) => void;
}

function Item({ order, isSelected, select, changeStatus }: ItemProps) {
  const styles = useStyles();
  useTranslate();
  // Serves twice: its table can fill the text of the kind, and a toPay other than zero puts the
  // error mark on the badge.
  const bill = useOrderBill(order);
  const kind = kindOf(order, bill);
  // Governs the growing bar and the long press together. One without the other would announce a
  // change that doesn't come, or make one without a sign.
  const isOpen = !FINISHED.includes(order.deliveryStatus);
  return (
    <Pressable
      aria-pressed={isSelected}
      style={cx(
        styles.item,
        isOpen && styles.holdable,
        isSelected && styles.selected,
        order.courier && styles.hasCourier,
      )}
      onPress={() => select(order.orderId)}
      onLongPress={isOpen ? () => changeStatus(order.orderId) : undefined}
      delayLongPress={HOLD}
      testID={`webOrder-${order.orderId}`}
    >
      <DeliveryPlatformBadge platform={order.deliveryPlatform} error={!!bill?.toPay} />
      <span className={styles.texts}>
        <ThemedText fontWeight={700} accent="primaryMuted" numberOfLines={1}>
          {orderTitle(order)}
        </ThemedText>
        {kind && (
          <span className={styles.kind}>
            <Icon name={kind.icon} size={16} />
            <ThemedText size="sm" numberOfLines={1}>
              {kind.text}
            </ThemedText>
          </span>
        )}
      </span>
      <DeliveryTimeLabel order={order} />
    </Pressable>
  );
}

/**
 * The props are compared shallowly, so a row is skipped as long as its order stays the same
 * object.
 */
export const WebOrderItem = memo(Item);
