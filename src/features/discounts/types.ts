import type { Invoice } from '@/features/invoice/types';
import type { UserRights } from '@/features/users/types';

/** One discount taken off a row; `discountWin` is for the whole row. */
export interface RowDiscount {
  discountId: number;
  discountWin: number;
  discountCard: string;
  cardType: number;
  discountWinPerUnit?: number;
}

export interface Discount {
  discountId: number;
  discountName: string;
  discountType: number;
  discountKind: number;
  /** By kind: a share that remains to be paid, an amount, a price or a price class. */
  discountValue: number;
  /** May go with discounts of other types on one row. */
  validWith?: boolean;
  wholeInvoice?: boolean;
  /** Granted once for each full block of `disQuantity` or `disSum`. */
  divFlag?: boolean;
  disQuantity?: number | null;
  disSum?: number | null;
  startTime?: string | null;
  endTime?: string | null;
  /** 1 Monday to 7 Sunday; without the list it holds on no day. */
  validDays?: number[] | null;
  relationType?: number;
  onlyWithCard?: boolean;
  applyWithCode?: boolean;
  discountUseType?: number;
  /** New companies get it. */
  isDefaultForBusinessClients?: boolean;
  isBirthdayDiscount?: boolean;
  hidden?: boolean;
  /** Whose users may give it by hand; all without any. */
  userGroup?: readonly number[] | null;
}

export interface PriceClassValidity {
  /** 1 Monday to 7 Sunday; without the list it holds on no day. */
  validDays?: number[] | null;
  startDate?: string | null;
  endDate?: string | null;
  startTime?: string | null;
  endTime?: string | null;
  vat?: number | null;
}

/** A price list; without a validity it never holds by itself. */
export interface PriceClass {
  salePriceGid: number;
  salePriceGroupName?: string;
  prices: Record<number, number>;
  vat?: number | null;
  validSalePriceGroup?: PriceClassValidity | null;
}

export type PriceClasses = Record<number, PriceClass>;

/** Ties a discount to a product, for a while. Kept under "productId_discountId". */
export interface ProductDiscount {
  rowId: number;
  relationStart?: string | null;
  relationEnd?: string | null;
}

export type ProductDiscounts = Record<string, ProductDiscount>;

/** From `levelSum` in sales on, a client collects this much bonus. */
export interface BonusLevel {
  id: number;
  levelSum: number;
  levelPercent: number;
}

/** When a purchase earns the guest codes for later visits. */
export interface DiscountCodeRule {
  id: number;
  isActive?: boolean;
  ruleValidFrom?: string | null;
  ruleValidUntil?: string | null;
  /** Which products and sale points it is about: see rules/codeRules. */
  conditionType: number;
  onlyForLoyalCustomers?: boolean;
  loyalCustomerTypeId?: number | null;
  /** The minimum has to be reached by one product, not by all together. */
  sameProduct?: boolean;
  minQuantity?: number | null;
  minAmount?: number | null;
  /** A discount that the bill must have had. */
  invoiceDiscountId?: number | null;
  allowMultipleCodesByQuantity?: boolean;
  allowMultipleCodesByAmount?: boolean;
  maxMultipleCodes?: number | null;
}

export interface DiscountCodeRuleProduct {
  rowId: number;
  productId: number;
}

export interface DiscountsState {
  /** The engine tries them in this order. */
  discounts: Discount[];
  /** By the bonus discount's id. */
  bonusLevels: Readonly<Record<string, readonly BonusLevel[]>>;
  productDiscounts: ProductDiscounts;
  salePriceGroupsWithPrices: PriceClasses;
  /** The products that each code rule names. */
  discountCodeRuleProductRelations: Readonly<Record<string, readonly DiscountCodeRuleProduct[]>>;
  /** The rules that hold at this sale point, with the id of the link between the two. */
  discountCodeRuleSalepointRelations: Readonly<Record<string, number>>;
  discountCodeRules: DiscountCodeRule[];
}

/** What the engine found for one row. */
export interface RowPricing {
  rowId: number;
  /** Taken off the whole row. */
  totalWin: number;
  discounts: RowDiscount[];
  rowDiscountPrice: number;
}

declare module '@/core/store/actions' {
  interface Actions {
    /** `changed` says whether the results make any row of the bill another one. */
    'Discounts/CALCULATE': {
      invoice: Pick<Invoice, 'invoiceNo'>;
      discounts: readonly RowPricing[];
      userRights: UserRights;
      changed: boolean;
    };
    'Discounts/GET_REQUEST': object;
    'Discounts/GET_SUCCESS': { data: Discount[] };
    'Discounts/GET_FAIL': object;
    'Discounts/GET_PRODUCT_REQUEST': object;
    'Discounts/GET_PRODUCT_SUCCESS': { data: ProductDiscounts };
    'Discounts/GET_PRODUCT_FAIL': object;
    'Discounts/LOAD_BONUS_LEVELS_SUCCESS': { payload: DiscountsState['bonusLevels'] };
    'SalePriceGroups/GET_SALE_PRICE_GROUPS_PRICES_REQUEST': object;
    'SalePriceGroups/GET_SALE_PRICE_GROUPS_PRICES_SUCCESS': { data: PriceClasses };
    'SalePriceGroups/GET_SALE_PRICE_GROUPS_PRICES_FAIL': object;
    'Discount/GET_DISCOUNT_CODE_RULE_PRODUCT_RELATIONS': {
      payload: DiscountsState['discountCodeRuleProductRelations'];
    };
    'Discount/GET_DISCOUNT_CODE_RULE_SALEPOINT_RELATIONS': {
      payload: DiscountsState['discountCodeRuleSalepointRelations'];
    };
    /** `now` tells which rules have ended. */
    'Discount/GET_DISCOUNT_CODE_RULES': { payload: DiscountCodeRule[]; now: number };
    'Discounts/ADD_MANUAL': { invoiceNo: number; discountId: number };
    'Discounts/REMOVE_MANUAL': { invoiceNo: number; discountId: number };
  }
}

declare module '@/core/store/state' {
  interface RootState {
    discounts: DiscountsState;
  }
}
