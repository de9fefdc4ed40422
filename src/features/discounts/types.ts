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
  isBirthdayDiscount?: boolean;
  hidden?: boolean;
  userGroup?: number | null;
}

export interface PriceClassValidity {
  /** 1 Monday to 7 Sunday. */
  validDays: number[];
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
    'Discounts/ADD_MANUAL': { invoiceNo: number; discountId: number };
    'Discounts/REMOVE_MANUAL': { invoiceNo: number; discountId: number };
  }
}
