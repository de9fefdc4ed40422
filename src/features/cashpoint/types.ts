/*
 * Describes the cashpoint data as the back office sends them and as the store keeps them.
 * BindingAnswer and the loaded rows arrive in actions, and the reducer turns them into
 * CashpointState. The two module declarations at the end merge into the core's interfaces, so that
 * these actions and this part of the state are typed wherever the store is used.
 */
import type { TokenRecord } from '@/core/api/types';
import type { PosConfigEntry } from '@/features/config/types';

/**
 * Only the id is sure to be there. Code that shows names has to cope with null or undefined, as
 * cashpointTitle does by falling back to empty text.
 */
export interface Cashpoint {
  cashpointId: number;
  cashpointName?: string;
  description?: string | null;
  posType?: number;
  /** The device that works as this cashpoint; empty when it is free. */
  posDeviceId?: string | null;
  salepointId?: number | null;
  salepointName?: string | null;
  sharedSpaceId?: number | null;
  /**
   * Comes from two loads: the cashpoint rows and the config. A config that lacks it sets it to
   * false on the assigned cashpoint.
   */
  idCardReader?: boolean;
}

/** The assigned cashpoint as its settings describe it; receipts print much of it. */
export interface CashpointConfig {
  cashpointId?: number;
  salepointId?: number;
  posType?: number;
  /** Percent. */
  localTax?: number | null;
  sharedSpaceId?: number | null;
  idCardReader?: boolean;
  posName?: string | null;
  posAddress?: string | null;
  posPhone?: string | null;
  posMail?: string | null;
  posWww?: string | null;
  posFax?: string | null;
  printLegal?: boolean | null;
  subsidiaryName?: string | null;
  legalAddress?: string | null;
  posRegCode?: string | null;
  vatNo?: string | null;
  posStoreId?: number | null;
}

/**
 * Open to further fields, which are unknown to the compiler and must be narrowed before use.
 */
export interface SharedSpace {
  sharedSpaceId?: number;
  [field: string]: unknown;
}

export interface SalePoint {
  salePointId: number;
  salePointName?: string;
}

/**
 * All keys are optional: the store starts with none, and an answer may lack some.
 */
export type SalePointAttributes = Partial<
  Record<'adyenStoreReference' | 'product_limits_enabled' | 'salepoint_gifto_store_code', PosConfigEntry>
>;

/** The Saudi tax authority's view of this cashpoint. */
export interface ZatcaStatus {
  moduleActive: boolean;
  posOnboardingStatus: 'not_onboarded' | 'onboarded' | 'expired';
  certExpirationUtc: string | null;
  invoiceClearanceEnabled: boolean;
}

/**
 * Sent by onboardZatca as the request body, without changes.
 */
export interface ZatcaOnboarding {
  deviceInfo: { model: string; sn: string };
  orgInfo: { name: string; vatNo: string; branchName: string; branchAddress: string; industryName: string };
  otp: string;
}

/** What the back office answers when it binds a device, or lets it choose a cashpoint. */
export interface BindingAnswer {
  /**
   * When missing, the reducer stores null, and the device works as no cashpoint.
   */
  assignedCashpoint?: Cashpoint | null;
  cashpoints?: Cashpoint[] | null;
  /**
   * Not part of CashpointState; the cashpoint reducer doesn't read it.
   */
  tokenPair?: TokenRecord;
  invoiceCounter?: number;
  shiftCounter?: number;
}

export interface CashpointState {
  /** A cashpoint is still to be chosen. */
  deviceActivationActive: boolean;
  /**
   * True from an activation request until it succeeds, fails or the login is lost.
   */
  deviceActivationFetching: boolean;
  /**
   * Stays after a failed activation until the next request or an explicit clearing.
   */
  deviceActivationError: boolean;
  /**
   * Replaced by an activation or its start, merged by id when cashpoints are loaded.
   */
  cashPoints: Cashpoint[];
  config: CashpointConfig;
  /** The cashpoint that this device works as. */
  assigned: Cashpoint | null;
  /**
   * Both counters are overwritten by each successful activation, even with undefined when the
   * answer lacks them.
   */
  invoiceCounter?: number;
  shiftCounter?: number;
  sharedSpaces: SharedSpace[];
  vx4000Cashpoints: Pick<Cashpoint, 'cashpointId' | 'cashpointName'>[];
  /** Printers by the id of their cashpoint. */
  vx4000Printers: Record<string, { deviceId: number; port?: string; alias?: string | null }[]>;
  salePoints: SalePoint[];
  salePointAttributes: SalePointAttributes;
  zatca: ZatcaStatus;
}

/**
 * Each key is the type of an action and its value the fields beside it; object marks an action
 * that needs none.
 */
declare module '@/core/store/actions' {
  interface Actions {
    'App/DEVICE_ACTIVATION_START': { cashPoints: Cashpoint[] };
    'Cashpoint/ACTIVATION_REQUEST': object;
    'Cashpoint/ACTIVATION_SUCCESS': { data: BindingAnswer };
    'Cashpoint/ACTIVATION_FAIL': object;
    'Cashpoint/ACTIVATE_DEVICE_CLEAR_ERROR': object;
    'Cashpoint/LOAD_REQUEST': object;
    'Cashpoint/LOAD_SUCCESS': { data: Cashpoint[] };
    'Cashpoint/LOAD_FAIL': object;
    'Cashpoint/LOAD_CONFIG_REQUEST': object;
    'Cashpoint/LOAD_CONFIG_SUCCESS': { data: CashpointConfig };
    'Cashpoint/LOAD_CONFIG_FAIL': object;
    'Cashpoint/LOAD_SHARED_SPACES_REQUEST': object;
    'Cashpoint/LOAD_SHARED_SPACES_SUCCESS': { payload: SharedSpace[] };
    'Cashpoint/LOAD_SHARED_SPACES_FAIL': object;
    'Cashpoint/LOAD_VX4000_CASHPOINTS_REQUEST': object;
    'Cashpoint/LOAD_VX4000_CASHPOINTS_SUCCESS': { payload: CashpointState['vx4000Cashpoints'] };
    'Cashpoint/LOAD_VX4000_CASHPOINTS_FAIL': object;
    'Cashpoint/LOAD_VX4000_PRINTERS_SUCCESS': { printers: CashpointState['vx4000Printers'] };
    'Cashpoint/LOAD_SALE_POINTS_SUCCESS': { salePoints: SalePoint[] };
    'Cashpoint/LOAD_SALES_POINT_ATTRIBUTES': { attributes: SalePointAttributes };
    'Cashpoint/LOAD_ZATCA_STATUS_REQUEST': { data: ZatcaStatus };
  }
}

/**
 * The reducer's state is read under this key, as selectCashpointId does.
 */
declare module '@/core/store/state' {
  interface RootState {
    cashpoint: CashpointState;
  }
}
