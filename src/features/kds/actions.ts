import type { ThunkAction } from '@/core/store/thunk';
import type { KdsFilters, KdsSendRecord, SetKdsFilter } from './types';

/** Shows on the kitchen's displays what has been ordered, as soon as the back office can be reached. */
export const sendToKDS = (orders: readonly KdsSendRecord[]) =>
  ({
    type: 'SEND_TO_KDS_REQUEST',
    meta: { offline: { effect: { method: 'POST', url: 'KDS', body: orders } } },
  }) as const;

/** A setting without a value changes nothing. */
export const setFilter =
  <F extends keyof KdsFilters>(filterProperty: F, value: KdsFilters[F] | null | undefined): ThunkAction =>
  (dispatch) => {
    if (value === null || value === undefined) return;
    dispatch({ type: 'KDS/SET_FILTER', ...({ filterProperty, value } as SetKdsFilter) });
  };
