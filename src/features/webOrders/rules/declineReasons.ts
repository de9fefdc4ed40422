import type { PlainTranslationKey } from '@/translations/key';

/** Why an order is declined, as the platform wants to hear it. */
export interface DeclineReason {
  label: PlainTranslationKey;
  value: string;
  /** Only for orders that the shop's own courier brings. */
  selfDeliveryRequired?: boolean;
}

export const URBAN_PIPER_REJECTION_RESONS: readonly DeclineReason[] = [
  { label: 'labels.webOrders.declineReason.itemOutOfStock', value: 'item_out_of_stock' },
  { label: 'labels.webOrders.declineReason.salepointClosed', value: 'store_closed' },
  { label: 'labels.webOrders.declineReason.salepointBusy', value: 'store_busy' },
  {
    label: 'labels.webOrders.declineReason.riderNotAvailable',
    value: 'rider_not_available',
    selfDeliveryRequired: true,
  },
  {
    label: 'labels.webOrders.declineReason.outOfDeliveryRadius',
    value: 'out_of_delivery_radius',
    selfDeliveryRequired: true,
  },
  { label: 'labels.webOrders.declineReason.connectivityIssues', value: 'connectivity_issue' },
  // The platform itself spells it so.
  { label: 'labels.webOrders.declineReason.totalMismatch', value: 'total_missmatch' },
  { label: 'labels.webOrders.declineReason.invalidItem', value: 'invalid_item' },
  { label: 'labels.webOrders.declineReason.optionOutOfStock', value: 'option_out_of_stock' },
  { label: 'labels.webOrders.declineReason.invalidOption', value: 'invalid_option' },
  { label: 'labels.webOrders.declineReason.unspecified', value: 'unspecified' },
];

export const GRUBTECH_REJECTION_REASONS: readonly DeclineReason[] = [
  { label: 'labels.webOrders.declineReason.itemOutOfStock', value: 'OUT_OF_ITEMS' },
  { label: 'labels.webOrders.declineReason.invalidItem', value: 'INVALID_ITEMS' },
  { label: 'labels.webOrders.declineReason.unspecified', value: 'OTHER' },
];
