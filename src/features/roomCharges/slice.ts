import { createReducer, withFields } from '@/core/store/reducer';
import { deleteData, mergeUpdatedData, removeKeys } from '@/core/utils/lists';
import { isForgotten } from './rules/age';
import type { HotelState } from './types';

const initial: HotelState = {
  mews: { mewsActive: false },
  opera: { operaActive: true },
  hotels: { list: [] },
  unconfirmedTransfers: {},
};

export const hotelReducer = createReducer(initial, {
  'Mews/SET_MEWS_STATUS': (state, { isActive = false }) => withFields(state, { mews: { mewsActive: isActive } }),
  'Opera/SET_OPERA_STATUS': (state, { isActive = false }) => withFields(state, { opera: { operaActive: isActive } }),
  'Hotels/LOAD_HOTELS_SUCCESS': (state, { hotels }) =>
    withFields(state, {
      hotels: { list: mergeUpdatedData(hotels, state.hotels.list, 'hotelId', 'hotelName', false) },
    }),
  'DELETE/Hotel': (state, { data }) =>
    withFields(state, { hotels: { list: deleteData(state.hotels.list, data ?? [], 'hotelId') } }),
  RELOAD_FULL_DATA: (state) => withFields(state, { hotels: initial.hotels }),
  HOTELLINX_TRANSFER_UNCONFIRMED: (state, { invoiceNo, transfer }) => {
    const kept = Object.entries(state.unconfirmedTransfers).filter(([, each]) => !isForgotten(each, transfer.sentAt));
    return withFields(state, { unconfirmedTransfers: { ...Object.fromEntries(kept), [invoiceNo]: transfer } });
  },
  HOTELLINX_TRANSFER_RESOLVED: (state, { invoiceNo }) =>
    withFields(state, { unconfirmedTransfers: removeKeys(state.unconfirmedTransfers, [invoiceNo]) }),
});
