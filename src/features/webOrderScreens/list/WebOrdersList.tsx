/*
 * Lists the orders in groups by status and lets the user fold a group, select an order or hold one
 * to change its status. groupOrders sorts and splits the orders; the groups are then flattened
 * into one array of headers and orders, which the virtual list takes as its items. The selected id
 * belongs to the parent, while the folded groups and the order whose status is being changed are
 * kept here.
 */
import { useCallback, useEffect, useMemo, useRef, useState } from 'react';
import { VirtualList } from '@/components/lists/VirtualList';
import { CollapsibleSectionHeader } from '@/components/rows/CollapsibleSectionHeader';
import { DeviceType, useDeviceType } from '@/components/theme/deviceType';
import { useSelector } from '@/core/store/hooks';
import { getSortingBasis, selectWebOrders, shouldShowFinishedOrders } from '@/features/webOrders/selectors';
import type { WebOrder } from '@/features/webOrders/types';
import { useTranslate } from '@/translations/useTranslate';
import type { OrderGroup, OrderStatus } from '../rules/orderGroups';
import { groupOrders } from '../rules/orderGroups';
import { ChangeOrderStatusModal } from '../status/ChangeOrderStatusModal';
import { WebOrderItem } from './WebOrderItem';

/**
 * The index is the group's place among the groups, not its place in the flat list.
 */
type Entry = WebOrder | (OrderGroup & { index: number });

/**
 * The field orders tells the two apart, so a WebOrder must not get a field of that name.
 */
const isGroup = (entry: Entry): entry is OrderGroup & { index: number } => 'orders' in entry;

interface ListProps {
  selectedId: number | null;
  select: (orderId: number) => void;
}

/** A new order needs an answer: where there is room for it, the first one opens by itself. */
function useFirstNewOrder(groups: readonly OrderGroup[], { selectedId, select }: ListProps): void {
  const isMobile = useDeviceType() === DeviceType.Mobile;
  const hasLooked = useRef(false);
  useEffect(() => {
    // One look per mount: the flag is set even when nothing is found or an order is selected
    // already, so orders that come later don't move the selection.
    if (hasLooked.current) return;
    hasLooked.current = true;
    // groupOrders puts the new orders first and keeps their group even when it is empty, so group
    // 0 is theirs.
    const first = groups[0]?.orders[0];
    if (first && selectedId === null && !isMobile) select(first.orderId);
  }, [groups, selectedId, select, isMobile]);
}

/** All web orders, by how far they are. */
export function WebOrdersList({ selectedId, select }: ListProps) {
  const translate = useTranslate();
  const orders = useSelector(selectWebOrders);
  const sortingBasis = useSelector(getSortingBasis);
  const showsFinished = useSelector(shouldShowFinishedOrders);
  const [folded, setFolded] = useState<readonly OrderStatus[]>([]);
  const [changedId, changeStatus] = useState<number | null>(null);
  const groups = useMemo(() => groupOrders(orders, sortingBasis, showsFinished), [orders, sortingBasis, showsFinished]);
  useFirstNewOrder(groups, { selectedId, select });
  // Three new orders and one in progress give a header, three orders, a header, one order and then
  // the other groups. Folding the first group leaves just its header.
  const entries = useMemo(
    () =>
      groups.flatMap((group, index): Entry[] => [
        { ...group, index },
        ...(folded.includes(group.status) ? [] : group.orders),
      ]),
    [groups, folded],
  );
  // The rows read the selection and the folded groups from this closure; without both in the
  // dependencies they would show and toggle an old state.
  const renderItem = useCallback(
    (entry: Entry) => {
      if (!isGroup(entry)) {
        const isSelected = entry.orderId === selectedId;
        return <WebOrderItem order={entry} {...{ isSelected, select, changeStatus }} />;
      }
      const { status, index } = entry;
      const isExpanded = !folded.includes(status);
      return (
        <CollapsibleSectionHeader
          title={translate(`labels.webOrders.orderStatus.${status}`)}
          orderCount={entry.orders.length}
          isExpanded={isExpanded}
          onToggle={() => setFolded(isExpanded ? [...folded, status] : folded.filter((each) => each !== status))}
          index={index}
        />
      );
    },
    [selectedId, select, folded, translate],
  );
  return (
    <>
      <VirtualList
        items={entries}
        itemKey={(entry) => (isGroup(entry) ? `group-${entry.status}` : entry.orderId)}
        renderItem={renderItem}
        estimatedItemSize={80}
        gap={8}
        testID="webOrdersList"
      />
      {changedId !== null && <ChangeOrderStatusModal orderId={changedId} onClose={() => changeStatus(null)} />}
    </>
  );
}
