import dayjs from 'dayjs';
import { DATE_TIME_SHORT_FORMAT, TIME_FORMAT } from '@/core/constants/formats';
import type { SelectedClient } from '@/features/clients/types';
import type { Invoice } from '@/features/invoice/types';
import type { WebOrder } from '../types';
import { OrderDeliveryPlatform } from './deliveryPlatforms';

/** A time of an order: with its day when that isn't today. */
export function getOrderTimestamp(time: string | null | undefined, now: number): string {
  const moment = dayjs(time ?? '');
  if (!moment.isValid()) return '-';
  return moment.format(moment.isSame(now, 'day') ? TIME_FORMAT : DATE_TIME_SHORT_FORMAT);
}

/** What staff and couriers call the order. */
export function orderTitle({ deliveryPlatform, deliveryInfo, clientName, invoice }: WebOrder): string {
  if (deliveryPlatform === OrderDeliveryPlatform.GRUBTECH) {
    const number = (deliveryInfo ?? '').trim().split(/\s+/).at(-1);
    if (number) return number.startsWith('#') ? number : `#${number}`;
  }
  return clientName || `#${invoice}`;
}

const cardName = (client: SelectedClient): string =>
  'clientCardId' in client && client.clientCardId
    ? [client.firstName ?? '', client.lastName ?? ''].join(' ').trim()
    : '';

const companyName = (client: SelectedClient): string =>
  ('transferClient' in client && client.transferClient?.transferClientName) || '';

/** The guest's name on the kitchen's tickets. */
export function getKitchenClientName(
  { clientName }: Pick<Invoice, 'clientName'>,
  client?: SelectedClient | null,
  given?: string | null,
): string {
  return given || (client && cardName(client)) || clientName || (client && companyName(client)) || '';
}
