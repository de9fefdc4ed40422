/*
 * Draws the body of the details: the facts of an order as labelled rows, then its courier if there
 * is one, the special wishes and, on demand, a dialog with more information. Facts gathers its
 * rows from the order, its bill and useOrderFacts, and leaves several of them out when they have
 * nothing to tell. WebOrderInfo decides by device where things go: on a phone the badge and the
 * time picker are left to the dialog's title.
 */
import { useState } from 'react';
import { Button } from '@/components/buttons/Button';
import { SelectableListItem } from '@/components/lists/SelectableListItem';
import { InfoRow } from '@/components/rows/InfoRow';
import { ThemedText } from '@/components/text/ThemedText';
import { TranslatedText } from '@/components/text/TranslatedText';
import { DeviceType, useDeviceType } from '@/components/theme/deviceType';
import { makeThemedStyles } from '@/components/theme/makeThemedStyles';
import { useSelector } from '@/core/store/hooks';
import { SpecialWishModal } from '@/features/invoicePage/details/SpecialWishModal';
import { OrderDeliveryPlatform } from '@/features/webOrders/rules/deliveryPlatforms';
import { isAdditionalOrder } from '@/features/webOrders/rules/orderKinds';
import { getOrderTimestamp } from '@/features/webOrders/rules/orderTexts';
import { selectWebOrders } from '@/features/webOrders/selectors';
import type { WebOrder } from '@/features/webOrders/types';
import type { PlainTranslationKey } from '@/translations/key';
import { useTranslate } from '@/translations/useTranslate';
import { DeliveryPlatformBadge } from '../DeliveryPlatformBadge';
import { useOrderBill } from '../useOrderBill';
import { BillSums } from './BillSums';
import { PreparationTimePicker } from './PreparationTimePicker';
import { useOrderFacts } from './useOrderFacts';
import { WebOrderAdditionalInfoModal } from './WebOrderAdditionalInfoModal';

/**
 * The same number as key 3 in DELIVERY; it decides whether the row with the table shows.
 */
const FROM_TABLE = 3;
/**
 * Delivery types by number. For one that isn't listed the lookup gives undefined, and Facts passes
 * that on as the row's value instead of asking for a translation.
 */
const DELIVERY: Readonly<Record<number, PlainTranslationKey>> = {
  1: 'labels.orderInvoice.takeaway',
  2: 'labels.orderInvoice.delivery',
  3: 'labels.openInvoices.fromTable',
  4: 'labels.orderInvoice.selfDelivery',
};

const useStyles = makeThemedStyles(({ sizing }) => ({
  info: { display: 'flex', flexDirection: 'column', gap: sizing.spacing[30] },
  head: { display: 'flex', alignItems: 'start', gap: sizing.spacing[40] },
  facts: { flex: 1, minWidth: 0 },
  side: { display: 'flex', flexDirection: 'column', alignItems: 'end', gap: sizing.spacing[25] },
}));

function Facts({ order }: { order: WebOrder }) {
  const translate = useTranslate();
  // The bill can be missing, so the table row falls back: first the bill's table, then the order's
  // own, then the address below. An order for table 4 whose bill stands at table 7 shows 7.
  // Because of the || an empty value falls through as well.
  const bill = useOrderBill(order);
  const { dineMode, salePoint } = useOrderFacts(order);
  // Judged against the whole list, since isAdditionalOrder needs the other orders for its answer.
  const isAdditional = useSelector((state) => isAdditionalOrder(order, selectWebOrders(state)));
  const { deliveryPlatform: platform, deliveryAddress, deliveryInfo, invoiceDto } = order;
  // For this one platform the address can stand in for a table. For the others it is null, so
  // their table row never shows an address.
  const address = platform === OrderDeliveryPlatform.ZORVI_LAMU ? deliveryAddress : null;
  const delivery = DELIVERY[order.deliveryType];
  // The key is put together at run time, so the cast hides it from the compiler: a new status
  // needs its own text under orderStatus.
  const status = translate(`labels.webOrders.orderStatus.${order.deliveryStatus}` as PlainTranslationKey);
  return (
    <>
      <InfoRow label="labels.webOrders.orderInfo.client" value={order.clientName} />
      <InfoRow label="labels.webOrders.orderInfo.invoice" value={`#${order.invoice}`} />
      <InfoRow label="labels.webOrders.orderInfo.deliveryStatus" value={status} />
      {dineMode && <InfoRow label="labels.dineMode" value={dineMode} />}
      <InfoRow label="labels.webOrders.orderInfo.delivery" value={delivery && translate(delivery)} />
      {order.deliveryType === FROM_TABLE && (
        <InfoRow label="labels.table" value={bill?.tableId || order.table || address} />
      )}
      {isAdditional && <InfoRow label="labels.webOrders.additionalOrder" value="+" />}
      <InfoRow
        label="labels.webOrders.orderInfo.deliveryTime"
        value={getOrderTimestamp(order.deliveryTime, Date.now())}
      />
      {platform === OrderDeliveryPlatform.VIRU && deliveryInfo && (
        <InfoRow label="labels.orderInvoice.deliveryInfo" value={deliveryInfo} />
      )}
      {salePoint && <InfoRow label="labels.webOrders.orderInfo.salePoint" value={salePoint} />}
      {invoiceDto?.feature && <InfoRow label="labels.shifts.comment" value={invoiceDto.feature} />}
      <BillSums bill={bill} />
    </>
  );
}

/**
 * Takes a courier that is surely there; the caller checks that first. A missing name or phone
 * becomes a dash, and the caption above the time appears once an arrival is estimated.
 */
function Courier({ courier }: { courier: NonNullable<WebOrder['courier']> }) {
  const translate = useTranslate();
  const { courierName, courierPhone, estimatedArrival } = courier;
  return (
    <SelectableListItem
      selected
      disableInteractions
      icon="moped"
      title={`${translate('labels.webOrders.orderInfo.deliveryBy')}: ${courierName || '-'}`}
      subtitle={courierPhone || '-'}
      customRightIconRenderer={() => (
        <span>
          {estimatedArrival && <TranslatedText value="labels.webOrders.deliveryTimeLabel.courierArrives" size="xs" />}
          <ThemedText textAlign="right" fontWeight={600}>
            {getOrderTimestamp(estimatedArrival, Date.now())}
          </ThemedText>
        </span>
      )}
    />
  );
}

/** What was ordered, by whom, and how far it is. */
export function WebOrderInfo({ order }: { order: WebOrder }) {
  const styles = useStyles();
  const isMobile = useDeviceType() === DeviceType.Mobile;
  // The dialog is mounted while this is true and leaves the tree when it closes. A new key from
  // the parent resets it, too.
  const [showsMore, showMore] = useState(false);
  // One element for two places: below the time picker in the side column or, on a phone, under the
  // facts and the courier.
  const more = (
    <Button type="text" size="small" label="labels.webOrders.showAdditionalInfo" onPress={() => showMore(true)} />
  );
  return (
    <div className={styles.info}>
      <div className={styles.head}>
        {!isMobile && <DeliveryPlatformBadge platform={order.deliveryPlatform} />}
        <div className={styles.facts}>
          <Facts order={order} />
        </div>
        {!isMobile && (
          <div className={styles.side}>
            <PreparationTimePicker order={order} />
            {more}
          </div>
        )}
      </div>
      {order.courier && <Courier courier={order.courier} />}
      {isMobile && more}
      <SpecialWishModal order={order} />
      {showsMore && <WebOrderAdditionalInfoModal order={order} onClose={() => showMore(false)} />}
    </div>
  );
}
