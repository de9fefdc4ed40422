import { OrderDispatchType } from '@/core/constants/enums';
import type { WebOrder } from '../types';
import { OrderDeliveryPlatform } from './deliveryPlatforms';
import { WebOrderDeliveryStatus } from './orderStates';

export const isNewOrder = ({ deliveryStatus }: WebOrder): boolean => deliveryStatus === WebOrderDeliveryStatus.new;

/** For later, not for now. */
export const isOrderPreOrder = ({ deliveryPlatform, orderDispatchType }: WebOrder): boolean =>
  deliveryPlatform === OrderDeliveryPlatform.WOLT_PRE_ORDER || orderDispatchType === OrderDispatchType.scheduled;

/** A guest who has ordered already orders more: it belongs on the same bill. */
export const isAdditionalOrder = (order: WebOrder, orders: readonly WebOrder[]): boolean =>
  isNewOrder(order) &&
  order.deliveryPlatform === OrderDeliveryPlatform.FUDY &&
  !!order.referenceNo &&
  orders.some(
    ({ orderId, referenceNo, added }) =>
      orderId !== order.orderId && referenceNo === order.referenceNo && Date.parse(added) < Date.parse(order.added),
  );
