import { shallowEqual } from 'react-redux';
import { createSelector } from 'reselect';
import { useSelector } from '@/core/store/hooks';
import type { RootState } from '@/core/store/state';
import { selectCashpointId } from '@/features/cashpoint/selectors';
import type { Products } from '@/features/catalog/stateTypes';
import type { ProductPrinter } from '@/features/catalog/types';
import { setting } from '@/features/config/settings';
import type { FeatureModule, KitchenPrinterNet } from '@/features/config/types';
import { selectIsKitchenWaiting } from '@/features/printing/queue/tickets';
import type { UserRights } from '@/features/users/types';
import { selectRights } from '@/features/waiter/selectors';
import { useInvoiceNo } from '../useCurrentInvoice';
import type { RowRules } from './rules/invoiceRowRights';

/** All that the rows of a bill need to know of what is around them. Handed to each of them, so that none has to watch the store. */
export interface RowSurroundings extends RowRules {
  products: Products;
  productPrinters: readonly ProductPrinter[];
  /** Those of the shop, and those that this cashpoint orders from. */
  kitchenPrinters: readonly KitchenPrinterNet[];
  ownKitchenPrinters: readonly KitchenPrinterNet[];
  courseNames: Readonly<Record<number, string>>;
  rights: UserRights;
  modules: readonly FeatureModule[];
  serviceChargeProductId: number | undefined;
  precision: number;
  asksDeleteReason: boolean;
  isFiscal: boolean;
  /** A ticket of the bill hasn't come out yet. */
  isKitchenWaiting: boolean;
}

const selectOwnKitchenPrinters = createSelector(
  (state: RootState) => state.config.printersConfig,
  selectCashpointId,
  (printers, cashpointId) => printers.filter(({ fromCashPointId }) => fromCashPointId === cashpointId),
);

const selectCourseNames = createSelector(
  (state: RootState) => state.mealCourses.list,
  (courses) => Object.fromEntries(courses.map(({ mealCourseId, mealCourseName }) => [mealCourseId, mealCourseName])),
);

const selectRowSurroundings = (state: RootState, invoiceNo: number | undefined): RowSurroundings => {
  const { config, products } = state;
  return {
    products: products.products,
    productPrinters: products.productPrinters,
    kitchenPrinters: config.printersConfig,
    ownKitchenPrinters: selectOwnKitchenPrinters(state),
    courseNames: selectCourseNames(state),
    rights: selectRights(state),
    mayChangeSplits: setting(state, 'canChangeSplitInv'),
    serviceTaxProductId: setting(state, 'serviceTaxProductId').productId,
    modules: state.modules.modules,
    serviceChargeProductId: config.serviceCharge?.productId,
    precision: config.salePricePrecision,
    asksDeleteReason: setting(state, 'askKitchenRowDeleteReason'),
    isFiscal: setting(state, 'enableLVFiscal'),
    isKitchenWaiting: selectIsKitchenWaiting(state, invoiceNo),
  };
};

export function useRowSurroundings(): RowSurroundings {
  const invoiceNo = useInvoiceNo();
  return useSelector((state) => selectRowSurroundings(state, invoiceNo), shallowEqual);
}

/** For a row that is looked at by itself: another cashpoint may have ordered it from a kitchen of its own. */
export const withAllKitchens = (shop: RowSurroundings): RowSurroundings => ({
  ...shop,
  ownKitchenPrinters: shop.kitchenPrinters,
});
