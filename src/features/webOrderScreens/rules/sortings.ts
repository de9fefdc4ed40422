/*
 * Lists the sortings to choose from with their labels; for an unknown number sortingName gives the
 * first label, which agrees with groupOrders falling back to the latest first.
 */
import { WebOrderSortingBasis } from '@/features/webOrders/rules/orderStates';

const { byArrivalDesc, byArrivalAsc, byReadyDesc, byReadyAsc } = WebOrderSortingBasis;

export const SORTINGS = [
  { value: byArrivalDesc, label: 'labels.webOrders.byArrivalDesc' },
  { value: byArrivalAsc, label: 'labels.webOrders.byArrivalAsc' },
  { value: byReadyDesc, label: 'labels.webOrders.byReadyDesc' },
  { value: byReadyAsc, label: 'labels.webOrders.byReadyAsc' },
] as const;

export const sortingName = (basis: number) => SORTINGS.find(({ value }) => value === basis)?.label ?? SORTINGS[0].label;
