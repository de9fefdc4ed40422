import type { StatisticsConfigEntry } from '@/features/statistics/types';
import type { PosConfigKeyword } from './settings';

/** One setting of the back office, by its keyword; the keyword says which of the values counts. */
export interface PosConfigEntry {
  keyword?: string;
  intValue?: number | null;
  booleanValue?: boolean | null;
  textValue?: string | null;
  floatValue?: number | null;
}

export interface FeatureModule {
  moduleId?: number;
  active?: boolean;
}

export type ConfigByKeyword<K extends string = string> = Partial<Record<K, PosConfigEntry>>;

/** The POS settings by the keywords that this till asks for. */
export type PosConfigV2 = ConfigByKeyword<PosConfigKeyword | 'serviceChargeAsTax'>;

/** Which kitchen printer takes the orders of which till, and which till prints them on which printer. */
export interface KitchenPrinterNet {
  rowId: number;
  kitchenPrinterId: number;
  kitchenPrinterName?: string | null;
  fromCashPointId: number;
  toCashPointId: number;
  printerId?: number | null;
  deviceId?: number | null;
  port?: string | number | null;
  codePage?: number | string | null;
  destinationScreen?: number | boolean | null;
  hideFromOtherPrinters?: boolean | null;
  disableOtherPrinterRows?: boolean | null;
  redirectable?: boolean | null;
}

export interface CardUseType {
  id: number;
  name: string;
}

export interface BankInfo {
  bankName?: string | null;
  shortName?: string | null;
  iban?: string | null;
  bic?: string | null;
}

export interface ZiinaStatusRecord {
  ziinaIntegrated?: boolean;
  ziinaStatus?: string;
}

export interface Currency {
  currencyCode: string;
  rounding: number;
}

/** The picture or film that the guest's display shows. */
export interface AdData {
  fileName: string;
  fileType: number;
  relationId: number | string;
  /** Milliseconds since 1970. */
  fetchedAt?: number;
}

/** A row version from which advertisements were asked for, until the answer's file is here. */
export interface AwaitedAd {
  since: number;
}

export interface AdyenConfig {
  account?: string;
  /** The back office holds the merchant's key. */
  secretExists?: boolean;
  enableTapToPay?: boolean;
  idCardKey?: string;
}

export interface ServiceCharge {
  productId: number;
  tax: number;
  showAsTax: boolean;
}

export interface ConfigState {
  id: number;
  config: PosConfigEntry[];
  /** Keywords in upper case. */
  posConfig: PosConfigEntry[];
  posConfigV2: PosConfigV2;
  printersConfig: KitchenPrinterNet[];
  clientCardUseTypes: CardUseType[];
  companyInfo: PosConfigEntry[];
  defaultCurrency: Currency;
  banksInfo: BankInfo[];
  loyalCustomerConfig: ConfigByKeyword;
  returnGiftProductConfig: PosConfigEntry;
  apiVersion: string;
  adData: AdData | null;
  adAwaited: AwaitedAd | null;
  saleOrderConfig: PosConfigEntry[];
  deliveryConfig: PosConfigEntry[];
  vx4000Config: PosConfigEntry[];
  walletPassesConfig: PosConfigEntry[];
  shouldAutoAcceptWebOrders: boolean;
  customApi: string | null;
  regionApi: string | null;
  /** The till then runs without the hub. */
  socketOff: boolean;
  salePricePrecision: number;
  adyenConfig: AdyenConfig | null;
  ziinaStatus: ZiinaStatusRecord | null;
  serviceCharge: ServiceCharge | null;
  /** A picture file as base64. */
  companyLogo: string | null;
  transferClientConfigs: ConfigByKeyword;
  forusConfigs: ConfigByKeyword;
}

export interface ModulesState {
  modules: FeatureModule[];
}

export interface DirectPort {
  enabled: boolean;
  ip: string;
  port: string;
}

/** What belongs to this device, not to the company. */
export interface LocalConfigState {
  id: number;
  kitchenPrinter: DirectPort;
  receiptPrinter: DirectPort;
  terminal: DirectPort & { printingEnabled: boolean };
  theme: { variant: string };
  /** The version that ran on this device last. */
  appVersion: string;
  statusBubbleVisible: boolean;
  configurableLayout: boolean;
  /** One of `InvPageLayout`. */
  invoicePageLayout: number;
  enableProductScanWithCamera: boolean;
  cameraScanConvertUPCAToEan13: boolean;
  cameraScanContinuousMode: boolean;
  useCameraForForusAppCrm: boolean;
  /** The period is one of `SaleOrderPeriodType`. */
  saleOrderFilter: { periodType: number; showAccepted: boolean };
}

declare module '@/core/store/actions' {
  interface Actions {
    'Config/LOAD_REQUEST': object;
    'Config/LOAD_SUCCESS': { config: PosConfigEntry[] };
    'Config/LOAD_FAIL': object;
    LOAD_POS_CONFIG_SUCCESS: { data: PosConfigEntry[] };
    LOAD_POS_CONFIG_V2_SUCCESS: { data: PosConfigV2; statisticsConfig?: StatisticsConfigEntry[] };
    'Config/SET_POS_CONFIG_SUCCESS': { posConfig: PosConfigEntry };
    'Config/LOAD_CURRENCY_REQUEST': object;
    'Config/LOAD_CURRENCY_SUCCESS': { currency: Currency };
    LOAD_API_VERSION_REQUEST: object;
    LOAD_API_VERSION_SUCCESS: { version: string };
    LOAD_API_VERSION_FAIL: object;
    LOAD_COMPANY_INFO_REQUEST: object;
    LOAD_COMPANY_INFO_SUCCESS: { companyInfo: PosConfigEntry[] };
    LOAD_COMPANY_INFO_FAIL: object;
    LOAD_BANK_INFO_REQUEST: object;
    LOAD_BANK_INFO_SUCCESS: { banksInfo: BankInfo[] };
    LOAD_BANK_INFO_FAIL: object;
    LOAD_LOYALTY_CONFIG_REQUEST: object;
    LOAD_LOYALTY_CONFIG_SUCCESS: { config: ConfigByKeyword };
    LOAD_LOYALTY_CONFIG_FAIL: { error?: unknown };
    LOAD_RETURN_GIFT_PRODUCT_CONFIG_REQUEST: object;
    LOAD_RETURN_GIFT_PRODUCT_CONFIG_SUCCESS: { config: PosConfigEntry };
    LOAD_RETURN_GIFT_PRODUCT_CONFIG_FAIL: object;
    'Config/LOAD_VX4000_CONFIG': { config: PosConfigEntry[] };
    LOAD_WALLET_PASSES_CONFIGS_SUCCESS: { config: PosConfigEntry[] };
    LOAD_SALE_ORDER_CONFIGS: { config: PosConfigEntry[] };
    LOAD_DELIVERY_CONFIGS_SUCCESS: { config: PosConfigEntry[] };
    'Config/LOAD_TRANSFER_CLIENT_CONFIGS': { config: ConfigByKeyword };
    'Config/LOAD_FORUS_CONFIGS_SUCCESS': { config: PosConfigEntry[] };
    'Config/LOAD_SHOULD_AUTO_ACCEPT_WEB_ORDERS': { shouldAutoAcceptWebOrders: boolean };
    'Config/LOAD_ADYEN_CONFIG': { adyenConfig: AdyenConfig | null };
    'Config/LOAD_ZIINA_STATUS': { ziinaStatus: ZiinaStatusRecord | null };
    'Config/LOAD_COMPANY_LOGO': { companyLogo: string | null };
    'Config/SET_AD_DATA': { adData: AdData | null };
    'Config/AWAIT_AD': AwaitedAd;
    'Config/STOP_AWAITING_AD': object;
    'Config/SET_CUSTOM_API': { api: string | null };
    'Config/SET_SOCKET': { socketOff: boolean };
    SET_REGION_API: { api: string | null };
    'Printing/LOAD_CONFIG_SUCCESS': { data: KitchenPrinterNet[] };
    'Printing/UPDATE_PRINTER_CONFIG_SUCCESS': { data: KitchenPrinterNet };
    'Clients/GET_CARD_USE_TYPES_SUCCESS': { data: CardUseType[] };
    WIPE_config: object;
    'Modules/GET_REQUEST': object;
    'Modules/GET_SUCCESS': { modules: FeatureModule[] };
    'Modules/GET_FAIL': object;
    SET_CONFIG: { path: readonly string[]; value: unknown };
    'Invoice/SET_INVOICE_PAGE_LAYOUT': { payload: number };
    WIPE_localConfig: object;
  }
}

declare module '@/core/store/state' {
  interface RootState {
    config: ConfigState;
    modules: ModulesState;
    localConfig: LocalConfigState;
  }
}
