import type { PlainTranslationKey } from '@/translations/key';

/** Where an order came from. */
export const OrderDeliveryPlatform = {
  QR_TABLE: -1,
  UNKNOWN: 0,
  ZORVI_LAMU: 1,
  DELIVERECT: 2,
  BOLT: 3,
  FUDY: 4,
  WOLT: 5,
  WOLT_PRE_ORDER: 6,
  VIRU: 7,
  URBAN_PIPER: 9,
  CHOICE: 10,
  GRUBTECH: 11,
} as const;

/** Platforms that the till can switch on and off, by the numbers that they have there. */
const WebOrderIntegrator = { Bolt: 1, Wolt: 2, Viru: 3 } as const;

/** By the platform's number in orders. */
export const INTEGRATORS: ReadonlyMap<number, number> = new Map([
  [OrderDeliveryPlatform.BOLT, WebOrderIntegrator.Bolt],
  [OrderDeliveryPlatform.WOLT, WebOrderIntegrator.Wolt],
  [OrderDeliveryPlatform.VIRU, WebOrderIntegrator.Viru],
]);

export interface DeliveryPlatform {
  deliveryPlatformId: number;
  label: PlainTranslationKey;
}

const platform = (deliveryPlatformId: number, label: PlainTranslationKey): DeliveryPlatform => ({
  deliveryPlatformId,
  label,
});

const { QR_TABLE, UNKNOWN, ZORVI_LAMU, DELIVERECT, BOLT, FUDY, WOLT, WOLT_PRE_ORDER, VIRU, URBAN_PIPER } =
  OrderDeliveryPlatform;

const QR_TABLE_PLATFORM = platform(QR_TABLE, 'labels.webOrders.qrTableOrders');
const UNKNOWN_PLATFORM = platform(UNKNOWN, 'labels.webOrders.deliveryInterface.unknown');
const ZORVI_LAMU_PLATFORM = platform(ZORVI_LAMU, 'labels.webOrders.deliveryInterface.zorviLamu');
const DELIVERECT_PLATFORM = platform(DELIVERECT, 'labels.webOrders.deliveryInterface.deliverect');
const BOLT_PLATFORM = platform(BOLT, 'labels.webOrders.deliveryInterface.bolt');
const FUDY_PLATFORM = platform(FUDY, 'labels.webOrders.deliveryInterface.fudy');
const WOLT_PLATFORM = platform(WOLT, 'labels.webOrders.deliveryInterface.wolt');
const WOLT_PRE_ORDER_PLATFORM = platform(WOLT_PRE_ORDER, 'labels.webOrders.deliveryInterface.wolt');
const VIRU_PLATFORM = platform(VIRU, 'labels.webOrders.deliveryInterface.viru');
const URBAN_PIPER_PLATFORM = platform(URBAN_PIPER, 'labels.webOrders.deliveryInterface.urbanpiper');
const CHOICE_PLATFORM = platform(OrderDeliveryPlatform.CHOICE, 'labels.webOrders.deliveryInterface.choice');
const GRUBTECH_PLATFORM = platform(OrderDeliveryPlatform.GRUBTECH, 'labels.webOrders.deliveryInterface.grubtech');

const DELIVERY_INTEGRATIONS: Readonly<Record<string, DeliveryPlatform>> = Object.fromEntries(
  [
    QR_TABLE_PLATFORM,
    UNKNOWN_PLATFORM,
    ZORVI_LAMU_PLATFORM,
    DELIVERECT_PLATFORM,
    BOLT_PLATFORM,
    FUDY_PLATFORM,
    WOLT_PLATFORM,
    WOLT_PRE_ORDER_PLATFORM,
    VIRU_PLATFORM,
    URBAN_PIPER_PLATFORM,
    CHOICE_PLATFORM,
    GRUBTECH_PLATFORM,
  ].map((each) => [each.deliveryPlatformId, each]),
);

export const getPlatformLabel = (deliveryPlatform: number): PlainTranslationKey =>
  (DELIVERY_INTEGRATIONS[deliveryPlatform] ?? UNKNOWN_PLATFORM).label;
