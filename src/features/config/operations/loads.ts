/*
 * Loads the till's general settings, the modules and several smaller groups of settings, each by a
 * thunk that asks the back office and dispatches the answer. The section loads go through
 * fetchSection and differ in path, ids and action. Some loads are wrapped in announcedLoad, which
 * gets the names of the request and failure actions; in the others an error rejects the promise
 * and nothing is dispatched. None of them needs another to have run first.
 */
import { fetchData } from '@/core/api/fetchData';
import { announcedLoad } from '@/core/data/announcedLoad';
import { fetchRecords, listOf } from '@/core/data/records';
import { setLoggerServiceLogLevel } from '@/core/log/appLogger';
import type { ThunkAction } from '@/core/store/thunk';
import { getConfigCaseInsensitive } from '@/core/utils/config';
import { loadApiVersionSuccess } from '../actions';
import { byKeyword } from '../rules/byKeyword';
import type { AdyenConfig, FeatureModule, KitchenPrinterNet } from '../types';
import { fetchSection, settings } from './sections';

/**
 * The keywords that loadConfig asks for in one request. A setting that isn't listed here isn't
 * asked for by it, so a new general setting needs its keyword added.
 */
const GENERAL = [
  'VX5POSWAITER_LOGLEVEL',
  'ASKTABLENUMBER',
  'enablePOSshift',
  'enablePOSShiftStartCash',
  'enablePosShiftEndSum',
  'noPosShiftEndOpenInv',
  'enableShiftStartCash',
  'enableShiftEndCash',
  'enableShiftEndSums',
  'enableFakeEMV',
  'festivalMode',
  'enableClients',
  'enableMultipleSides',
  'decimalPlacesPrice',
  'useOldPrinterDriver',
];

export const loadConfig = (): ThunkAction<Promise<void>> =>
  announcedLoad('Config/LOAD_REQUEST', 'Config/LOAD_FAIL', async (dispatch) => {
    const config = await fetchRecords('Config', settings, { ids: GENERAL });
    dispatch({ type: 'Config/LOAD_SUCCESS', config });
    // The keyword is upper case in GENERAL and lower case here, which works because the lookup
    // ignores case. A failed fetch never gets this far, so the log level then stays as it was.
    setLoggerServiceLogLevel(getConfigCaseInsensitive(config, 'vx5poswaiter_loglevel'));
  });

export const getApiVersion = (): ThunkAction<Promise<void>> =>
  announcedLoad('LOAD_API_VERSION_REQUEST', 'LOAD_API_VERSION_FAIL', async (dispatch) => {
    const version = await fetchData<string | null>('Version');
    // Null and an empty text both count as a failed load, so loadApiVersionSuccess isn't
    // dispatched without a version.
    if (!version) throw new Error('Unable to load API version');
    dispatch(loadApiVersionSuccess(version));
  });

export const loadReturnGiftProduct = (): ThunkAction<Promise<void>> =>
  announcedLoad('LOAD_RETURN_GIFT_PRODUCT_CONFIG_REQUEST', 'LOAD_RETURN_GIFT_PRODUCT_CONFIG_FAIL', async (dispatch) => {
    // One id is asked for, so the first entry is the answer. An empty list gives {}, and the
    // success action then carries a record without a value rather than undefined.
    const [config = {}] = await fetchSection('VX4000', ['returnGiftProductID']);
    dispatch({ type: 'LOAD_RETURN_GIFT_PRODUCT_CONFIG_SUCCESS', config });
  });

export const getModules = (maxRowVer: number): ThunkAction<Promise<void>> =>
  announcedLoad('Modules/GET_REQUEST', 'Modules/GET_FAIL', async (dispatch) => {
    // The declared type matters to isModuleActive, which looks ids up in a Set: the text "12"
    // would not match the number 12.
    const modules = await fetchRecords('Modules', listOf<FeatureModule>({ moduleId: 'number' }), { maxRowVer });
    dispatch({ type: 'Modules/GET_SUCCESS', modules });
  });

export const loadVX4000Configs = (): ThunkAction<Promise<void>> => async (dispatch) => {
  // The entries stay a list and keep the back office's spelling. The settings test finds
  // standAloneUserID in such a list although it is spelled in capitals there.
  const config = await fetchSection('VX4000', ['standAloneUserID', 'dayStart', 'returnProduct']);
  dispatch({ type: 'Config/LOAD_VX4000_CONFIG', config });
};

export const loadWalletPassesConfigs = (): ThunkAction<Promise<void>> => async (dispatch) => {
  const config = await fetchSection('VX4000%26%26Modules%26%26WalletPasses', ['EnableLegacyBarcodes']);
  dispatch({ type: 'LOAD_WALLET_PASSES_CONFIGS_SUCCESS', config });
};

export const loadSaleOrderConfigs = (): ThunkAction<Promise<void>> => async (dispatch) => {
  const config = await fetchSection('VX4000%26%26Order', ['prePayProduct', 'ChangeRowAfterOrderAccept']);
  dispatch({ type: 'LOAD_SALE_ORDER_CONFIGS', config });
};

export const loadDeliveryConfigs = (): ThunkAction<Promise<void>> => async (dispatch) => {
  const ids = ['printReceiptOnConfirm', 'PreorderAcceptTime'];
  // The ids go out exactly as spelled above, and the entries are passed on as a list.
  const config = await fetchSection('VX4000%26%26Modules%26%26Delivery', ids);
  dispatch({ type: 'LOAD_DELIVERY_CONFIGS_SUCCESS', config });
};

export const loadTransferClientConfigs = (): ThunkAction<Promise<void>> => async (dispatch) => {
  // Keyed by keyword, unlike the other sections here: an entry without a keyword falls away, and
  // of two with the same keyword the later one wins.
  const config = byKeyword(await fetchSection('VX4000%26%26TransferClients', ['enforceClPriceclass']));
  dispatch({ type: 'Config/LOAD_TRANSFER_CLIENT_CONFIGS', config });
};

/**
 * The const assertion makes the list readonly, which fetchSection accepts because it takes a
 * readonly array.
 */
const forusConfigsIds = ['paymentReferencePrefix'] as const;

export const loadForusConfigs = (): ThunkAction<Promise<void>> => async (dispatch) => {
  const config = await fetchSection('VX4000%26%26Modules%26%26Forus', forusConfigsIds);
  dispatch({ type: 'Config/LOAD_FORUS_CONFIGS_SUCCESS', config });
};

export const loadShouldAutoAcceptWebOrders = (): ThunkAction<Promise<void>> => async (dispatch) => {
  // Passed on without a test for an empty answer, since false is a proper answer here and such a
  // test would drop it.
  const shouldAutoAcceptWebOrders = await fetchData<boolean>('Config/ShouldChangeAutoAcceptWebOrder');
  dispatch({ type: 'Config/LOAD_SHOULD_AUTO_ACCEPT_WEB_ORDERS', shouldAutoAcceptWebOrders });
};

export const loadAdyenConfig = (): ThunkAction<Promise<void>> => async (dispatch) => {
  // The answer may be null, and it is dispatched all the same, so the reducer has to cope with a
  // company that has no such configuration.
  dispatch({ type: 'Config/LOAD_ADYEN_CONFIG', adyenConfig: await fetchData<AdyenConfig | null>('Adyen/Config') });
};

/** The kitchen printers that changed since then. */
export const loadPrinterSetupConfig =
  (maxRowVer: number): ThunkAction<Promise<void>> =>
  async (dispatch) => {
    // The rowId declared as a number here is the one that updateKitchenPrinterNet builds its
    // request path from.
    const data = await fetchRecords('KitchenPrinterNet', listOf<KitchenPrinterNet>({ rowId: 'number' }), { maxRowVer });
    dispatch({ type: 'Printing/LOAD_CONFIG_SUCCESS', data });
  };
