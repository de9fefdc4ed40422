import {
  setLastRow,
  setQuantityDecreaseForbidden,
  setQuantityIncreaseForbidden,
} from '@/features/invoice/rules/rowStatus';

/** How gift cards and tickets stand on a bill once they are used: nothing changes what they were worth. */
export const USED_VOUCHER_ROW = {
  toLogicPrinter: 0,
  specialWish: null,
  canChange: 3,
  rowStatus: setQuantityIncreaseForbidden(setQuantityDecreaseForbidden(setLastRow(0))),
  discountEnabled: false,
};
