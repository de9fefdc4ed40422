import { DEFAULT_PRICE_DECIMALS } from '@/core/constants/formats';
import { createReducer, withFields } from '@/core/store/reducer';
import { getConfigCaseInsensitive } from '@/core/utils/config';
import { deleteData, mergeUpdatedData } from '@/core/utils/lists';
import { isAdGone } from './rules/advertisement';
import { byKeyword } from './rules/byKeyword';
import type { ConfigState, ModulesState, PosConfigEntry, PosConfigV2, ServiceCharge } from './types';

const initialConfig: ConfigState = {
  id: 0,
  config: [],
  posConfig: [],
  posConfigV2: {},
  printersConfig: [],
  clientCardUseTypes: [],
  companyInfo: [],
  defaultCurrency: { currencyCode: 'EUR', rounding: 0 },
  banksInfo: [],
  loyalCustomerConfig: {},
  returnGiftProductConfig: {},
  apiVersion: '',
  adData: null,
  adAwaited: null,
  saleOrderConfig: [],
  deliveryConfig: [],
  vx4000Config: [],
  walletPassesConfig: [],
  shouldAutoAcceptWebOrders: false,
  customApi: null,
  regionApi: null,
  socketOff: false,
  salePricePrecision: DEFAULT_PRICE_DECIMALS,
  adyenConfig: null,
  ziinaStatus: null,
  serviceCharge: null,
  companyLogo: null,
  transferClientConfigs: {},
  forusConfigs: {},
};

function serviceChargeOf({ serviceTaxProductId, serviceChargeAsTax }: PosConfigV2): ServiceCharge | null {
  const { intValue: productId, floatValue: tax } = serviceTaxProductId ?? {};
  return productId && tax ? { productId, tax, showAsTax: serviceChargeAsTax?.booleanValue ?? false } : null;
}

/** The list spells its keywords in upper case, a saved setting as the till asks for it. */
function withSetting(list: PosConfigEntry[], setting: PosConfigEntry): PosConfigEntry[] {
  const wanted = setting.keyword?.toUpperCase();
  const at = list.findIndex((entry) => entry.keyword?.toUpperCase() === wanted);
  return at < 0 ? [...list, setting] : list.with(at, setting);
}

export const configReducer = createReducer<ConfigState>(initialConfig, {
  'Config/LOAD_SUCCESS': (state, { config }) =>
    withFields(state, {
      config,
      salePricePrecision: getConfigCaseInsensitive(config, 'decimalPlacesPrice').intValue || DEFAULT_PRICE_DECIMALS,
    }),
  LOAD_POS_CONFIG_SUCCESS: (state, { data }) => withFields(state, { posConfig: data }),
  LOAD_POS_CONFIG_V2_SUCCESS: (state, { data }) =>
    withFields(state, { posConfigV2: data, serviceCharge: serviceChargeOf(data) }),
  'Config/SET_POS_CONFIG_SUCCESS': (state, { posConfig }) =>
    withFields(state, {
      posConfig: withSetting(state.posConfig, posConfig),
      posConfigV2: { ...state.posConfigV2, [posConfig.keyword ?? '']: posConfig },
    }),
  'Config/LOAD_CURRENCY_SUCCESS': (state, { currency }) => withFields(state, { defaultCurrency: currency }),
  LOAD_API_VERSION_SUCCESS: (state, { version }) => withFields(state, { apiVersion: version }),
  LOAD_COMPANY_INFO_SUCCESS: (state, { companyInfo }) => withFields(state, { companyInfo }),
  LOAD_BANK_INFO_SUCCESS: (state, { banksInfo }) => withFields(state, { banksInfo }),
  LOAD_LOYALTY_CONFIG_SUCCESS: (state, { config }) =>
    withFields(state, { loyalCustomerConfig: { ...state.loyalCustomerConfig, ...config } }),
  LOAD_RETURN_GIFT_PRODUCT_CONFIG_SUCCESS: (state, { config }) =>
    withFields(state, { returnGiftProductConfig: config }),
  'Config/LOAD_VX4000_CONFIG': (state, { config }) => withFields(state, { vx4000Config: config }),
  LOAD_WALLET_PASSES_CONFIGS_SUCCESS: (state, { config }) => withFields(state, { walletPassesConfig: config }),
  LOAD_SALE_ORDER_CONFIGS: (state, { config }) => withFields(state, { saleOrderConfig: config }),
  LOAD_DELIVERY_CONFIGS_SUCCESS: (state, { config }) => withFields(state, { deliveryConfig: config }),
  'Config/LOAD_TRANSFER_CLIENT_CONFIGS': (state, { config }) => withFields(state, { transferClientConfigs: config }),
  'Config/LOAD_FORUS_CONFIGS_SUCCESS': (state, { config }) => withFields(state, { forusConfigs: byKeyword(config) }),
  'Config/LOAD_SHOULD_AUTO_ACCEPT_WEB_ORDERS': (state, { shouldAutoAcceptWebOrders }) =>
    withFields(state, { shouldAutoAcceptWebOrders }),
  'Config/LOAD_ADYEN_CONFIG': (state, { adyenConfig }) => withFields(state, { adyenConfig }),
  'Config/LOAD_ZIINA_STATUS': (state, { ziinaStatus }) => withFields(state, { ziinaStatus }),
  'Config/LOAD_COMPANY_LOGO': (state, { companyLogo }) => withFields(state, { companyLogo }),
  'Clients/GET_CARD_USE_TYPES_SUCCESS': (state, { data }) => withFields(state, { clientCardUseTypes: data }),

  'Config/AWAIT_AD': (state, { since }) =>
    state.adAwaited && state.adAwaited.since <= since ? state : { ...state, adAwaited: { since } },
  'Config/STOP_AWAITING_AD': (state) => withFields(state, { adAwaited: null }),
  'Config/SET_AD_DATA': (state, { adData }) => withFields(state, { adData }),
  'Config/REMOVE_AD_DATA': (state, { keys }) => (isAdGone(state.adData, keys) ? { ...state, adData: null } : state),

  'Config/SET_CUSTOM_API': (state, { api }) =>
    withFields(state, api ? { customApi: api, regionApi: null } : { customApi: null }),
  SET_REGION_API: (state, { api }) => withFields(state, { regionApi: api }),
  'Config/SET_SOCKET': (state, { socketOff }) => withFields(state, { socketOff }),

  'Printing/LOAD_CONFIG_SUCCESS': (state, { data }) =>
    withFields(state, { printersConfig: mergeUpdatedData(data, state.printersConfig, 'rowId') }),
  'Printing/UPDATE_PRINTER_CONFIG_SUCCESS': (state, { data }) => {
    const at = state.printersConfig.findIndex(({ rowId }) => rowId === data.rowId);
    return at < 0 ? state : { ...state, printersConfig: state.printersConfig.with(at, data) };
  },
  'DELETE/KitchenPrinterNet': (state, { data }) =>
    withFields(state, { printersConfig: deleteData(state.printersConfig, data ?? [], 'rowId') }),

  // Until the region is asked for again, sales would go to the back office of another one.
  RELOAD_FULL_DATA: ({ apiVersion, regionApi }) => ({ ...initialConfig, apiVersion, regionApi }),
  WIPE_config: () => initialConfig,
});

const noModules: ModulesState = { modules: [] };

export const modulesReducer = createReducer<ModulesState>(noModules, {
  'Modules/GET_SUCCESS': (state, { modules }) =>
    withFields(state, { modules: mergeUpdatedData(modules, state.modules, 'moduleId') }),
  RELOAD_FULL_DATA: () => noModules,
});
