/*
 * Translates a button of the function panel into the function it runs. The table maps button
 * numbers to names of actions, and the page supplies the actions it supports, so a button works
 * only where both have an entry. Payment buttons bypass the table, because their action needs the
 * payment type as an argument.
 */
import { PaymentTypeId } from '@/core/constants/enums';
import type { RootState } from '@/core/store/state';
import { selectActiveWaiter, selectSuperUser } from '@/features/waiter/selectors';
import { usesFakeEmv } from './disabledButtons';
import { ActionButtonId as Id } from './rules/buttons';
import type { InvoiceActions } from './types';

/** By the number of its button. */
export const ACTIONS: Readonly<Record<number, Exclude<keyof InvoiceActions, 'openPaymentView'>>> = {
  [Id.NewBill]: 'addNewInvoice',
  [Id.TempBill]: 'printTempBill',
  [Id.InvoiceFeature]: 'openInvoiceFeature',
  [Id.EditTable]: 'openEditTable',
  [Id.SendInvoice]: 'submitInvoice',
  [Id.Discounts]: 'openInvoiceManualDiscounts',
  [Id.SplitInvoice]: 'openInvoiceSplit',
  [Id.VoidInvoice]: 'voidInvoice',
  [Id.InvoiceClients]: 'openCRMDrawer',
  [Id.PaymentCancellation]: 'openCancelPayments',
  [Id.ReadCard]: 'readClientIdCard',
  [Id.SuperUser]: 'openSuperUserLoginModal',
  [Id.OpenCashDrawer]: 'openCashDrawer',
  [Id.GiftCard]: 'openGiftCardModal',
  [Id.MealCourseOut]: 'openMealCourseToKitchen',
  [Id.PriceClasses]: 'openPriceClassModal',
  [Id.DiscountCodes]: 'openDiscountCodesModal',
  [Id.InvoiceQrCode]: 'openInvoiceQrCode',
  [Id.AddClientCard]: 'createPrivateClient',
  [Id.AddBusinessClient]: 'createTransferClient',
  [Id.EditStatistics]: 'openEditStatistics',
  [Id.ScanClientCardCamera]: 'openClientCameraScan',
  [Id.AlterServiceCharge]: 'openAlterServiceChargeModal',
  [Id.ForusApp]: 'openForusAppCrmModal',
  [Id.LogOut]: 'logOut',
};

/** A manager stands in for the waiter: the superuser's button then lets them go, and shows the icon "exit-to-app". */
export const canLeaveSuperUser = (state: RootState): boolean =>
  selectSuperUser(state) !== null && selectActiveWaiter(state) !== null;

/** What a button sets off; nothing when the page can't do that, and then the button isn't shown. */
export function actionOfButton(
  state: RootState,
  { objectId, paymentType }: { objectId: number; paymentType?: number },
  actions: Partial<InvoiceActions>,
): (() => void) | undefined {
  // A payment type takes precedence, whatever the objectId is.
  if (paymentType !== undefined) {
    // Only emv is ever replaced, and only while usesFakeEmv holds; every other type goes through
    // as it is.
    const type = paymentType === PaymentTypeId.emv && usesFakeEmv(state) ? PaymentTypeId.fakeEmv : paymentType;
    const { openPaymentView } = actions;
    // Gives undefined rather than a function that does nothing when the page has no payment view,
    // since the result also decides whether the button shows.
    return openPaymentView && (() => openPaymentView(type));
  }
  // Has to come before the table, which would give the login for the same button. A page without
  // logoutFromSuperUser gets undefined here, not the login.
  if (objectId === Id.SuperUser && canLeaveSuperUser(state)) return actions.logoutFromSuperUser;
  // Can be undefined for a number outside the table, although the record's type doesn't say so;
  // hence the check below.
  const name = ACTIONS[objectId];
  return name && actions[name];
}
