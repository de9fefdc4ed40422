/*
 * Holds the cashpoint that this device works as, along with the lists and settings loaded around
 * it. Activation sets the assigned cashpoint, later loads refresh a few of its fields, and a lost
 * login clears it. Loaded data replace what was stored, except that LOAD_SUCCESS merges cashpoints
 * by their id.
 */
import { createReducer, withFields } from '@/core/store/reducer';
import { mergeUpdatedData } from '@/core/utils/lists';
import type { Cashpoint, CashpointState } from './types';

/**
 * The invoice and shift counters are left out, as they are unknown until an activation brings
 * them.
 */
const initial: CashpointState = {
  deviceActivationActive: false,
  deviceActivationFetching: false,
  deviceActivationError: false,
  cashPoints: [],
  config: {},
  assigned: null,
  sharedSpaces: [],
  vx4000Cashpoints: [],
  vx4000Printers: {},
  salePoints: [],
  salePointAttributes: {},
  zatca: {
    moduleActive: false,
    posOnboardingStatus: 'not_onboarded',
    certExpirationUtc: null,
    invoiceClearanceEnabled: true,
  },
};

/** What may change about the cashpoint while a device works as it. */
function withNewsOf(assigned: Cashpoint | null, loaded: readonly Cashpoint[]): Cashpoint | null {
  // A load may bring other cashpoints only. With 1 assigned and just 2 loaded, nothing is found
  // and the assigned object is returned as it is.
  const news = assigned && loaded.find(({ cashpointId }) => cashpointId === assigned.cashpointId);
  if (!news) return assigned;
  const { idCardReader, salepointId, salepointName, sharedSpaceId } = news;
  // Only these four fields follow the back office. The rest, such as the name and posDeviceId,
  // stay as the activation gave them.
  return withFields(assigned, { idCardReader, salepointId, salepointName, sharedSpaceId });
}

/**
 * An activation request clears the earlier error and marks the fetching. Success ends the choice
 * and the fetching; a failure ends only the fetching, so a choice under way stays open for another
 * try.
 */
export const cashpointReducer = createReducer<CashpointState>(initial, {
  'App/DEVICE_ACTIVATION_START': (state, { cashPoints }) =>
    withFields(state, { deviceActivationActive: true, cashPoints: cashPoints ?? [] }),
  'Cashpoint/ACTIVATION_REQUEST': (state) =>
    withFields(state, { deviceActivationFetching: true, deviceActivationError: false }),
  'Cashpoint/ACTIVATION_FAIL': (state) =>
    withFields(state, { deviceActivationFetching: false, deviceActivationError: true }),
  'Cashpoint/ACTIVATE_DEVICE_CLEAR_ERROR': (state) => withFields(state, { deviceActivationError: false }),
  'Cashpoint/ACTIVATION_SUCCESS': (state, { data }) =>
    withFields(state, {
      deviceActivationActive: false,
      deviceActivationFetching: false,
      cashPoints: data.cashpoints ?? [],
      assigned: data.assignedCashpoint ?? null,
      invoiceCounter: data.invoiceCounter,
      shiftCounter: data.shiftCounter,
    }),
  // Without an assigned cashpoint selectCashpointId gives undefined. The lists and the config are
  // kept.
  LOGIN_LOST: (state) => withFields(state, { assigned: null, deviceActivationFetching: false }),

  'Cashpoint/LOAD_CONFIG_SUCCESS': (state, { data }) =>
    withFields(state, {
      config: data,
      assigned: state.assigned && withFields(state.assigned, { idCardReader: data.idCardReader ?? false }),
    }),
  'Cashpoint/LOAD_SUCCESS': (state, { data }) =>
    withFields(state, {
      cashPoints: mergeUpdatedData(data, state.cashPoints, 'cashpointId'),
      assigned: withNewsOf(state.assigned, data),
    }),
  'Cashpoint/LOAD_SHARED_SPACES_SUCCESS': (state, { payload }) => withFields(state, { sharedSpaces: payload }),
  'Cashpoint/LOAD_VX4000_CASHPOINTS_SUCCESS': (state, { payload }) => withFields(state, { vx4000Cashpoints: payload }),
  'Cashpoint/LOAD_VX4000_PRINTERS_SUCCESS': (state, { printers }) => withFields(state, { vx4000Printers: printers }),
  'Cashpoint/LOAD_SALE_POINTS_SUCCESS': (state, { salePoints }) => withFields(state, { salePoints }),
  'Cashpoint/LOAD_SALES_POINT_ATTRIBUTES': (state, { attributes }) =>
    withFields(state, { salePointAttributes: attributes }),
  'Cashpoint/LOAD_ZATCA_STATUS_REQUEST': (state, { data }) => withFields(state, { zatca: data }),
});
