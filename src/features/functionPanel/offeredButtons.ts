import { CALL_CENTRE_POS_TYPE } from '@/core/constants/codes';
import { ModuleId } from '@/core/constants/moduleIds';
import type { RootState } from '@/core/store/state';
import { isCRMEnabled } from '@/features/clients/selectors';
import { isModuleActive } from '@/features/config/selectors';
import { setting } from '@/features/config/settings';
import { getPreferredIdCardReaderDevice } from '@/features/devices/rules/cardReaders';
import { CASHBOX } from '@/features/devices/rules/models';
import { selectDevices } from '@/features/devices/selectors';
import { selectTakesPayments } from '@/features/payment/selectors';
import { hasBeforeStatistics } from '@/features/statistics/rules/questions';
import type { UserRights } from '@/features/users/types';
import { selectRights } from '@/features/waiter/selectors';
import { ActionButtonId as Id, INVOICE_FUNCTION_BUTTONS } from './rules/buttons';
import type { DrawerButton } from './types';

const isCallCentre = ({ cashpoint }: RootState): boolean => cashpoint.config.posType === CALL_CENTRE_POS_TYPE;

const asksForTable = (state: RootState): boolean =>
  setting(state, 'askTableNumber') || setting(state, 'askDineModeBefore');

const sellsGiftCards = (state: RootState): boolean =>
  setting(state, 'enableGiftCards') &&
  (isModuleActive(state, ModuleId.giftCardsPlus) || isModuleActive(state, ModuleId.giftCards));

const hasPriceClasses = ({ discounts }: RootState): boolean =>
  Object.values(discounts.salePriceGroupsWithPrices).filter(({ validSalePriceGroup }) => validSalePriceGroup).length >
  1;

function showsQrCode(state: RootState): boolean {
  const { isOn, definition } = setting(state, 'showQrJson');
  return isOn && !!definition;
}

/** Whether this till has a use for a function; those that aren't here serve everywhere. */
const RULES: Readonly<Record<number, (state: RootState) => boolean>> = {
  [Id.NewBill]: (state) => setting(state, 'canMakeOpenBills') && isModuleActive(state, ModuleId.openInvoices),
  [Id.TempBill]: (state) => !isCallCentre(state),
  [Id.EditTable]: (state) => state.tables.list.length > 0 || asksForTable(state),
  [Id.SplitInvoice]: (state) => !isCallCentre(state),
  [Id.VoidInvoice]: (state) => !setting(state, 'enableLVFiscal'),
  [Id.InvoiceClients]: isCRMEnabled,
  [Id.SendInvoice]: (state) => state.config.printersConfig.length > 0,
  [Id.PaymentCancellation]: selectTakesPayments,
  [Id.OpenCashDrawer]: (state) =>
    !isCallCentre(state) && selectDevices(state).some(({ deviceId }) => deviceId === CASHBOX),
  [Id.ReadCard]: (state) =>
    state.cashpoint.assigned?.idCardReader !== false && !!getPreferredIdCardReaderDevice(selectDevices(state)),
  [Id.Voucher]: sellsGiftCards,
  [Id.GiftCard]: sellsGiftCards,
  [Id.MealCourseOut]: (state) => !isCallCentre(state) && state.mealCourses.list.length > 0,
  [Id.PriceClasses]: hasPriceClasses,
  [Id.DiscountCodes]: (state) => isModuleActive(state, ModuleId.discountCoupons),
  [Id.InvoiceQrCode]: showsQrCode,
  [Id.AddClientCard]: isCRMEnabled,
  [Id.AddBusinessClient]: isCRMEnabled,
  [Id.EditStatistics]: (state) => hasBeforeStatistics(state.statistics.enabledConfigs),
  [Id.AlterServiceCharge]: (state) => state.config.serviceCharge !== null,
  [Id.ForusApp]: (state) => state.clientCards.isForusCRMEnabled,
  [Id.ScanClientCardCamera]: isCRMEnabled,
};

const isPermitted = (objectId: number, rights: UserRights): boolean => {
  const right = INVOICE_FUNCTION_BUTTONS[objectId]?.right;
  return right === undefined || !!rights[right];
};

/** The buttons that this till has a use for; with `userRights` only those that the user may press. */
export const filterButtonsByRights = <B extends { objectId: number }>(
  buttons: readonly B[],
  state: RootState,
  userRights?: UserRights,
): B[] =>
  buttons.filter(
    ({ objectId }) => (RULES[objectId]?.(state) ?? true) && (!userRights || isPermitted(objectId, userRights)),
  );

const drawerButtons: readonly DrawerButton[] = Object.entries(INVOICE_FUNCTION_BUTTONS)
  .map(([id, description]) => ({ ...description, objectId: Number(id) }))
  .filter(({ paymentType, hideFromDrawer }) => paymentType === undefined && !hideFromDrawer);

/** What whoever works here may do with the bill. The buttons are always the same records: compare them one by one. */
export const getInvoiceActionButtonsWithRights = (state: RootState): DrawerButton[] =>
  filterButtonsByRights(drawerButtons, state, selectRights(state));
