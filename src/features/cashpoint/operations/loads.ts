/*
 * Fetches what the till has to know about cashpoints and sale points, and hands each answer to the
 * cashpoint reducer by an action. The loads differ in what a failure does: shared spaces and the
 * VX4000 lists catch theirs, so that the caller goes on, while sale points and their attributes
 * let it reach the caller. The cashpoints and their config are run through announcedLoad, which is
 * given the request and fail actions.
 */
import { messageOf } from '@/core/api/errors';
import { askFor, fetchData } from '@/core/api/fetchData';
import { announcedLoad } from '@/core/data/announcedLoad';
import { fetchRecords, listOf } from '@/core/data/records';
import type { ThunkAction } from '@/core/store/thunk';
import type { Cashpoint, CashpointConfig, CashpointState, SalePoint, SalePointAttributes, SharedSpace } from '../types';

/**
 * The same three codes are the keys of SalePointAttributes; change both together.
 */
const SALE_POINT_ATTRIBUTES = ['adyenStoreReference', 'product_limits_enabled', 'salepoint_gifto_store_code'] as const;

export const loadCashpoints = (maxRowVer: number): ThunkAction<Promise<void>> =>
  announcedLoad('Cashpoint/LOAD_REQUEST', 'Cashpoint/LOAD_FAIL', async (dispatch) => {
    const read = listOf<Cashpoint>({ cashpointId: 'number' });
    const data = await fetchRecords('Cashpoint/MobileCashpoints', read, { maxRowVer });
    dispatch({ type: 'Cashpoint/LOAD_SUCCESS', data });
  });

export const loadCashPointConfig = (maxRowVer: number): ThunkAction<Promise<void>> =>
  announcedLoad('Cashpoint/LOAD_CONFIG_REQUEST', 'Cashpoint/LOAD_CONFIG_FAIL', async (dispatch) => {
    // An empty answer is dropped and the stored config stays. The reducer reads idCardReader from
    // the data, so a null must not get there.
    const data = await fetchData<CashpointConfig | null>('Cashpoint/CashpointConf', { maxRowVer });
    if (data) dispatch({ type: 'Cashpoint/LOAD_CONFIG_SUCCESS', data });
  });

export const loadSalePoints = (): ThunkAction<Promise<void>> => async (dispatch) => {
  // Asks from row version 0 each time, because the reducer replaces the whole list instead of
  // merging into it.
  const salePoints = await fetchRecords('SalePoints', listOf<SalePoint>({ salePointId: 'number' }), { maxRowVer: 0 });
  dispatch({ type: 'Cashpoint/LOAD_SALE_POINTS_SUCCESS', salePoints });
};

export const loadSalesPointAttributes = (): ThunkAction<Promise<void>> => async (dispatch) => {
  const answer = await askFor<{ confDict?: SalePointAttributes }>('SalePoints/GetSalepointConf', {
    attributeCodes: SALE_POINT_ATTRIBUTES,
  });
  // An answer without confDict stores an empty object, which removes the attributes known before.
  dispatch({ type: 'Cashpoint/LOAD_SALES_POINT_ATTRIBUTES', attributes: answer?.confDict ?? {} });
};

/** For a call centre, which takes orders for the others. A till goes on without them. */
export const loadSharedSpaces = (): ThunkAction<Promise<void>> => async (dispatch) => {
  dispatch({ type: 'Cashpoint/LOAD_SHARED_SPACES_REQUEST' });
  try {
    const payload = await fetchRecords('Invoices/SharedSpaces', listOf<SharedSpace>({}));
    dispatch({ type: 'Cashpoint/LOAD_SHARED_SPACES_SUCCESS', payload });
  } catch {
    // The reducer has no case for this action, so the shared spaces loaded earlier stay in use.
    dispatch({ type: 'Cashpoint/LOAD_SHARED_SPACES_FAIL' });
  }
};

export const loadVX4000Cashpoints = (): ThunkAction<Promise<void>> => async (dispatch) => {
  dispatch({ type: 'Cashpoint/LOAD_VX4000_CASHPOINTS_REQUEST' });
  try {
    const payload = await fetchRecords('Cashpoint/VX4000', listOf<CashpointState['vx4000Cashpoints'][number]>({}));
    dispatch({ type: 'Cashpoint/LOAD_VX4000_CASHPOINTS_SUCCESS', payload });
  } catch {
    dispatch({ type: 'Cashpoint/LOAD_VX4000_CASHPOINTS_FAIL' });
  }
};

export const loadVX4000Printers = (): ThunkAction<Promise<void>> => async (dispatch) => {
  try {
    // No answer means no printers and empties the stored record; a failed request leaves it as it
    // was.
    const printers = (await fetchData<CashpointState['vx4000Printers'] | null>('Devices/Printers')) ?? {};
    dispatch({ type: 'Cashpoint/LOAD_VX4000_PRINTERS_SUCCESS', printers });
  } catch (error) {
    console.warn('The printers of the other cashpoints are not known:', messageOf(error));
  }
};
